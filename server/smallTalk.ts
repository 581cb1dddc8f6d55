/** What townspeople write: abroad, and in the home market. */
type Words = readonly [abroad: string, home: string];

interface Talk {
  /** What is written to them, if it is this that they answer. */
  readonly to: RegExp;
  readonly words: readonly Words[];
}

const talks: readonly Talk[] = [
  {
    to: /thank|thx|谢|謝/i,
    words: [
      ['Any time, neighbour!', '别客气，邻居嘛！'],
      ['You would do the same for me.', '换了你也会帮我的。'],
      ['My pleasure. Come by for tea!', '小事一桩，来喝茶呀！'],
    ],
  },
  {
    to: /[?？]|吗|嗎/,
    words: [
      ['Good question. I would ask Granny Sesame.', '好问题，去问问芝麻婆婆吧。'],
      ['I think so, but my soup is boiling over!', '应该是吧，哎呀我的汤溢出来了！'],
      ['Let me sleep on it.', '让我睡一觉再想想。'],
      ['Yes! Or no. It depends on the weather.', '是！也可能不是，看天气吧。'],
    ],
  },
  {
    to: /\b(hi|hey|hello|good (morning|evening|day))\b|你好|大家好|早|晚上好|嗨/i,
    words: [
      ['Hello! Have you eaten yet?', '你好呀！吃了吗？'],
      ['Hi there! My oven is just getting warm.', '嗨！我的炉子刚热起来。'],
      ['Good to hear from you!', '听到你的消息真高兴！'],
      ['Hello, neighbour! Lovely smell from your kitchen.', '邻居好！你家厨房真香。'],
    ],
  },
  {
    to: /./,
    words: [
      ['Ha, that made my day!', '哈哈，今天的好心情有了！'],
      ['I hear the dock needs dumplings again.', '听说码头又缺饺子了。'],
      ['Tell me more when the shop is closed.', '等我打烊了再细说。'],
      ['The river is loud today. Rain is coming.', '今天河水声好大，要下雨了。'],
      ['Well said! I will put that over my door.', '说得好！我要写在店门口。'],
      ['My cat agrees with you.', '我家猫也这么觉得。'],
    ],
  },
];

/** An answer to what somebody wrote. With the next number comes the next one, so that nobody repeats themselves. */
export function answerTo(said: string, number: number, isInChina: boolean): string {
  const { words = [] } = talks.find(({ to }) => to.test(said)) ?? {};
  return words[number % words.length]?.[isInChina ? 1 : 0] ?? '';
}
