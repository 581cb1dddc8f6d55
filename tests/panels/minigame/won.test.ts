import { expect, onTestFinished, test, vi } from 'vitest';
import { game } from '../../../src/core/game.ts';
import { clock, device, type Image, type List, loader, stage } from '../../../src/engine/index.ts';
import { useRandom } from '../../../src/engine/random.ts';
import { GameBubbleMethod } from '../../../src/panels/minigame/GameBubbleMethod.ts';
import { expectConsole } from '../../harness/console.ts';
import { type Player, surroundings, usual } from '../../harness/player.ts';
import { BOILING, PATTERNS, POURING, PRESSING } from '../../harness/things.ts';
import { inList, press } from './play.ts';

type Way = 'blind' | 'sighted';

/** The shortest time in which a player reacts to something seen or heard, in milliseconds. */
const REACTION = 250;
/** The delay of wireless headphones, in milliseconds. */
const HEADPHONES = 200;

/** Begins a level of the game on a tab, both counted from 0; all levels before it were won. */
async function begin(way: Way, tab: number, skill: number, level: number): Promise<Player> {
  const player = await inList(way, ({ role }) => {
    role.currencies[111] = 100;
    const first = { [POURING]: 301, [PRESSING]: 10001, [PATTERNS]: 701, [BOILING]: 901 }[skill] ?? 0;
    role.skillGames[skill] = { level: first + level, isOver: false, playing: 0, rounds: {}, board: '', time: 0 };
  });
  if (way === 'sighted') {
    await player.tap(`List_1.${tab}.Button_List_1`);
    player.node<List>('Main.List_2').scrollTo(level);
    await player.tap(`Main.List_2.${level}.Main.ChallengeBtn`);
    return player;
  }
  for (let i = 0; i < tab; i++) await player.swipe('right');
  await player.doubleTap();
  for (let i = 0; i < level; i++) await player.swipe('right');
  await player.doubleTap();
  await player.doubleTap();
  return player;
}

/** The panel shows how the game went. */
const isOver = (player: Player) => player.node(player.panel === 'GameClick' ? 'Result' : 'BoxResult').visible;

/** Lets the player act again and again until the game is over; returns whether it was won. */
async function playOn(player: Player, act: () => Promise<void>): Promise<boolean> {
  for (let i = 0; i < 20_000 && !isOver(player); i++) await act();
  return player.texts().includes('Well done!');
}

const isPlaying = () => (game.PanelManager.curCtrl as unknown as { isPlaying: boolean }).isPlaying;

/** Touches when the chime is heard. */
async function playArrow(player: Player, _way: Way, delay = REACTION): Promise<boolean> {
  player.played();
  return playOn(player, async () => {
    await player.wait(10);
    if (!player.played().includes('now')) return;
    await player.wait(delay - 10);
    await press(player);
  });
}

/** Keeps tapping a place for as long as it is the best one. */
async function playTapping(player: Player, way: Way): Promise<boolean> {
  let place = 0;
  const count = player.node('GameClick.ClickVBox').nodes.length;
  return playOn(player, async () => {
    if (!isPlaying()) return player.wait(100);
    player.played();
    if (way === 'blind') await player.doubleTap();
    else await player.tap(`GameClick.ClickVBox.ClickBox_${place}.ClickBtn`);
    const sounds = player.played();
    if (!sounds.some((sound) => /_(near|missed)$/.test(sound))) return;
    await player.wait(REACTION);
    place = (place + 1) % count;
    if (way === 'blind') await player.swipe('right');
  });
}

/** Remembers the cards that were turned, and turns the pairs among them. */
async function playMatching(player: Player, way: Way): Promise<boolean> {
  const board: { frontId: number }[] = JSON.parse(player.asked('C2S_FlopGame_Init')?.gameStr ?? '[]');
  const known = new Map<number, number>();
  const gone = new Set<number>();
  let first: number | undefined;
  const ctrl = () => game.PanelManager.curCtrl as unknown as { curIndex: number; curButtonList: { TTS: string }[] };
  const layout = player.node('Box').nodes.find(({ name, visible }) => /^Type/.test(name) && visible);
  const isUp = (card: number) =>
    !player.node<Image>(`Box.${layout?.name}.Item_Box_${card}.Image`).skin.endsWith('back.png');
  const turn = async (card: number) => {
    if (way === 'sighted') return player.tap(`Box.${layout?.name}.Item_Box_${card}`);
    const steps = () => {
      const { curIndex, curButtonList } = ctrl();
      const to = curButtonList.findIndex(({ TTS }) => TTS === `Card ${card + 1}`);
      return to - curIndex;
    };
    // While a card is named and compared, gestures are refused.
    for (let left = steps(); left; left = steps()) await player.swipe(left > 0 ? 'right' : 'left');
    await player.doubleTap();
  };
  return playOn(player, async () => {
    if (!isPlaying()) return player.wait(100);
    const cards = board.map((_, i) => i).filter((i) => !gone.has(i) && i !== first);
    // An attempt has to be over before the next one.
    if (cards.some(isUp)) return player.wait(50);
    const twin = (card: number) => cards.find((i) => i !== card && known.get(i) === board[card]?.frontId);
    const next =
      first === undefined
        ? (cards.find((i) => known.has(i) && twin(i) !== undefined) ?? cards.find((i) => !known.has(i)))
        : (twin(first) ?? cards.find((i) => !known.has(i)));
    if (next === undefined) return player.wait(100);
    await turn(next);
    if (!isUp(next)) return;
    known.set(next, board[next]?.frontId ?? 0);
    if (first === undefined) first = next;
    else {
      if (board[first]?.frontId === board[next]?.frontId) for (const card of [first, next]) gone.add(card);
      first = undefined;
    }
    await player.wait(REACTION);
  });
}

/** Pops the gloomy thoughts. */
async function playBubbles(player: Player, way: Way): Promise<boolean> {
  const pool = game.JsonTool.getExcelData('DistractingGamePool');
  const gloomy = new Set(
    pool.filter(({ type }) => type === 2).map(({ textId }) => game.StringUtil.getString('TextDistractingGame', textId)),
  );
  return playOn(player, async () => {
    if (!isPlaying()) return player.wait(100);
    if (way === 'sighted') {
      const bubbles = player.node('Box.BullleArea').nodes.filter(({ name }) => name.startsWith('Bubble'));
      const next = bubbles.find((node) => player.texts(`Box.BullleArea.${node.name}`).some((text) => gloomy.has(text)));
      await player.tap(next);
      return player.wait(REACTION);
    }
    while (game.TTSManager.isBusy) await player.wait(50);
    const ctrl = game.PanelManager.curCtrl;
    const { TTS = '' } = ctrl?.curButtonList[ctrl.curIndex] ?? {};
    await player.wait(REACTION);
    if (!isPlaying()) return;
    if (gloomy.has(TTS)) await player.doubleTap();
    else await player.swipe('right');
  });
}

/** The games in the order of their tabs, how each is played, its last level, and how it is explained. */
const games = [
  { name: 'arrow', skill: POURING, play: playArrow, last: 2, how: 'Touch when you hear the chime' },
  { name: 'tapping', skill: PRESSING, play: playTapping, last: 2, how: 'Find the best place' },
  { name: 'matching', skill: PATTERNS, play: playMatching, last: 2, how: 'Swipe to a card' },
  { name: 'bubbles', skill: BOILING, play: playBubbles, last: 5, how: 'Pop the gloomy thoughts' },
].map((one, tab) => ({ tab, ...one }));

test.each(games)('$name: the hardest level is won with ordinary reactions', async ({ tab, skill, last, play }) => {
  for (const way of ['blind', 'sighted'] as const)
    expect([way, await play(await begin(way, tab, skill, last), way)]).toEqual([way, true]);
});

test.each(['blind', 'sighted'] as const)('%s: a tap right after the game does not close the result', async (way) => {
  const player = await begin(way, 1, PRESSING, 0);
  await playTapping(player, way);
  if (way === 'blind') await player.fingers.doubleTap();
  else await player.fingers.tap(player.node('Result.ConfirmBtn'));
  expect(player.panel).toBe('GameClick');
});

test('by sight, the result shows everything that was won', async () => {
  const player = await begin('sighted', 1, PRESSING, 0);
  await playTapping(player, 'sighted');
  const [won = ''] = player.texts('Result.rewardItem');
  expect(won.replace(/<.*?>/g, '')).toBe('You get Experience ×5\nPressing ×8');
});

test('with the delay of wireless headphones, a player can still win the hardest arrow level', async () => {
  const player = await begin('blind', 0, POURING, 1);
  expect(await playArrow(player, 'blind', REACTION + HEADPHONES)).toBe(true);
  for (let i = 0; i < 3; i++) {
    await player.doubleTap();
    await player.wait(500);
  }
  expect(await playArrow(player, 'blind', REACTION + HEADPHONES)).toBe(true);
  expect(player.asked('C2S_MetronomeGame_Update')?.id).toBe(303);
});

test('on a busy phone that plays the chime too late, a player by ear can still win the hardest arrow level', async () => {
  const player = await begin('blind', 0, POURING, 2);
  player.played();
  const won = await playOn(player, async () => {
    // The phone does nothing for a while, again and again.
    player.time.stall(170);
    await player.wait(0);
    if (!player.played().includes('now')) return;
    await player.wait(REACTION);
    await press(player);
  });
  expect(won).toBe(true);
});

test('by ear, a slow voice leaves enough time for the hardest bubbles, however they are dealt', async () => {
  const player = await begin('blind', 3, BOILING, 5);
  player.devices.character = 100;
  // As many thoughts as possible, of which none turns cheerful. After each pop the player hears all cheerful ones again.
  useRandom(() => 0.99);
  const deal = GameBubbleMethod.initBubbleData;
  const unlucky = vi
    .spyOn(GameBubbleMethod, 'initBubbleData')
    .mockImplementation((level) => deal(level).sort((a, b) => Number(b.isGood) - Number(a.isGood)));
  onTestFinished(() => unlucky.mockRestore());
  expect(await playBubbles(player, 'blind')).toBe(true);
});

test('on a slow connection, the chime is on time from the first round on', async () => {
  const player = await inList('blind');
  // Without the explanation, the game begins sooner.
  game.MiniGameManager.explained.add('Touch when you hear the chime');
  game.ResourceManager.clearRes('resources/music/games/now.wav');
  // If the test ends too soon, the next one must not wait for this sound.
  onTestFinished(() => loader.reset());
  const { read } = device;
  device.read = async (url) => {
    if (url.endsWith('now.wav')) await new Promise<void>((resolve) => void clock.after(4800, resolve));
    return read(url);
  };
  for (let i = 0; i < 3; i++) await player.doubleTap();
  expect(await playArrow(player, 'blind')).toBe(true);
});

test.each(games)('$name: the rules are repeated after a phone call, but not in the next game', async (one) => {
  const player = await begin('blind', one.tab, one.skill, 0);
  while (!isPlaying()) await player.wait(100);
  player.heard();
  stage.raise('blur');
  player.time.stall(90_000);
  stage.raise('focus');
  await player.wait(1100);
  expect(player.heard()).toContain(one.how);
  expect(await one.play(player, 'blind')).toBe(true);

  await player.doubleTap();
  // The next level of the bubbles has a rule of its own.
  if (one.skill === BOILING) await player.swipe('left');
  for (let i = 0; i < 2; i++) await player.doubleTap();
  await player.wait(5500);
  expect([isPlaying(), player.heard()]).toEqual([true, expect.not.stringContaining(one.how)]);
});

test.each(games)('$name: quick double taps do not cut off new rules', async ({ tab, skill, how }) => {
  const player = await begin('blind', tab, skill, 0);
  await player.doubleTap();
  await player.doubleTap();
  expect(player.heard().split('\n').at(-1)).toContain(how);
  // Rules that were heard before can be cut off.
  while (!isPlaying()) await player.wait(100);
  stage.raise('blur');
  stage.raise('focus');
  await player.wait(1100);
  player.heard();
  await player.doubleTap();
  expect(game.TTSManager.isBusy).toBe(false);
  await player.wait(1000);
  expect(player.heard()).toMatch(/^(Round 1|\d+ (points|seconds))/);
});

test('a game goes on when the server refuses something else', async () => {
  const player = await begin('sighted', 0, POURING, 0);
  while (!isPlaying()) await player.wait(100);
  expectConsole('Received Error Message');
  game.SenderService.C2S_CommonShopBuy({ gid: -1 });
  await press(player);
  await player.wait(2000);
  expect(player.panel).toBe('GameArrow');
});

test('the reward of an order is not shown as the prize of the game', async () => {
  const player = await begin('sighted', 0, POURING, 0);
  const report = game.SenderService.C2S_MetronomeGame_Update;
  vi.spyOn(game.SenderService, 'C2S_MetronomeGame_Update').mockImplementation((record) => {
    void player.change((turn) => turn.reward([{ kind: 1, id: 102, count: 777 }]));
    report(record);
  });
  expect(await playArrow(player, 'sighted')).toBe(true);
  expect(player.texts('BoxResult').join()).not.toContain('777');
});

test.each(games)('$name: a prize is paid once, even if its message is lost', async ({ tab, skill, play }) => {
  const player = await begin('blind', tab, skill, 0);
  const points = () =>
    player.servers.game.world
      .role('pat', 1)
      ?.careers.flatMap((career) => career.sub_attributes)
      .find(({ sub_attribute_id }) => sub_attribute_id === skill)?.sub_attribute_value ?? 0;
  const before = points();
  player.servers.game.hold('S2C_PushReward');
  expect(await play(player, 'blind')).toBe(true);
  expect(points() - before).toBe(skill === BOILING ? 10 : 8);
  expect(player.heard()).toMatch(/You won! .*double tap to go on$/);
});

test.each(games)(
  '$name: the player wins, and reports it only once, even if the server sends nothing but the prize',
  async (one) => {
    surroundings.isOther = true;
    onTestFinished(() => void Object.assign(surroundings, usual));
    const player = await begin('sighted', one.tab, one.skill, 0);
    expect(await one.play(player, 'sighted')).toBe(true);
    expect(player.sent().filter((name) => name === 'C2S_CarveTapGame_Over').length).toBeLessThan(2);
  },
);
