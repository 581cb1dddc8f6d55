/**
 * The instructions that a newcomer can hear, in the order in which she looks for them. The groups hold their details.
 */
export const english = {
  nextPage: /right for the next page/i,
  lastPage: /double tap to (?:repeat|re-read|hear it again).*swipe up/i,
  eggs: /Touch (\d) times, one egg each|^(\d) eggs?$/m,
  pan: /When the bell rings|^Flip it$/m,
  rub: /Rub the screen/,
  chime: /Touch when you hear the chime|get ready$/,
  down: /swipe down/i,
  upTo: /swipe up, then to ([\w ]+)/i,
  right: /swipe right for (?!other)/i,
  to: /swipe (left |right )?(?:to|until you hear) (?!adjust)(?:the |your )?([\w ]+?)(?:,? (?:then|and) double tap| for |[.,\n]|$)/i,
  next: /next, double tap ([\w ]+)\./i,
  missing: /Missing ([^:]+): (?:Made at|From) ([\w' ]+)/,
  gems: /^\d+ Gems?\b.*double tap to (?:buy|confirm)/im,
  received: /received,.*double tap to close/i,
  choose: /double tap/i,
  wait: /next one in ([\w ]+)/,
  anything: /^/,
};

export type Advice = typeof english;

export const chinese: Advice = {
  nextPage: /右滑下一页/,
  lastPage: /双击再听一遍.*上滑/,
  eggs: /点(\d)下，一下一个蛋|^(\d)个蛋$/m,
  pan: /听到铃声，再双击|^翻面$/m,
  rub: /来回搓屏幕/,
  chime: /听到铃声就点屏幕|准备好$/,
  down: /下滑/,
  upTo: /上滑，再找到(\p{L}+)/u,
  right: /(?<!左)右滑(?!，直到|听其他)/,
  to: /(左)?(?:滑，直到听到|滑动找到)(\p{L}+)/u,
  next: /接下来双击(\p{L}+)/u,
  // Between the number and the name is the word for counting it.
  missing: /还缺\d+\p{L}(\p{L}+)：(?:在|出自)(\p{L}+?)(?:制作|$)/mu,
  gems: /^\d+个宝石.*双击(?:购买|确认)/m,
  received: /获得,.*双击关闭/,
  choose: /双击/,
  wait: /下一批还要(.+)/,
  anything: /^/,
};
