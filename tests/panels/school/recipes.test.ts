import { afterEach, expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { train } from '../../../server/turn/skills.ts';
import { game } from '../../../src/core/game.ts';
import { hearKeys } from '../../../src/engine/browser/keyboard.ts';
import { type Image, type Skeleton, stage, useRandom } from '../../../src/engine/index.ts';
import { currency, ENERGY } from '../../../src/rules/things.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { RABBIT } from '../../harness/things.ts';
import { enter, find, grow, lines } from './craft.ts';
import '../../harness/exact.ts';

afterEach(() => useRandom());

const research = 'Main.Detail.Need.Box_3.ExeBtn';

/** The main task to learn a recipe. */
const LEARN_RECIPE = 1000003;

// ---- recipes ----

const chosen = (player: Player) => player.texts('Main.Detail.Title')[0];

/** Sweeps the carousel on to the next recipe. */
async function sweep(player: Player): Promise<void> {
  const { x, y } = player.node('Main.Detail.CoverBox').toStage(313, 140);
  await player.fingers.drag({ x: x + 100, y }, { x: x - 100, y }, { ms: 60 });
}

test('the carousel opens at the first unknown recipe, and moves one step at a time', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [30], recipes: { [RABBIT]: 1 } });
  await enter(player);
  const name = () => chosen(player);
  const isDue = () => player.node(research).child('RedPoint')?.visible ?? false;
  expect([name(), isDue()]).toEqual(['Sugar Butterfly', true]);
  stage.touch('down', 1, 500, 400);
  stage.touch('move', 1, 200, 400);
  stage.touch('up', 1, 200, 400);
  stage.touch('down', 1, 500, 400);
  stage.touch('move', 1, 200, 400);
  stage.touch('up', 1, 200, 400);
  await player.wait(600);
  expect([name(), isDue()]).toEqual(['Sugar Carp', false]);
  for (const _ of [1, 2, 3]) {
    await sweep(player);
    await player.wait(500);
  }
  expect(name()).toBe('Sugar Snail');
  await sweep(player);
  await player.wait(500);
  expect(name()).toBe('Sugar Rabbit');
  expect(player.texts('Main.Detail.Need')).toContain('You know this recipe<br/>Made at Sugar Bench');
});

test('a player who comes back from the help, or from buying energy, still has the same recipe chosen', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [30] });
  await player.change(({ role, pay }) => pay(currency(ENERGY, role.currencies[ENERGY] ?? 0)));
  await enter(player);
  await sweep(player);
  await player.wait(500);
  const ways = [
    ['QueryBtn', 'GamePlay', 'GamePlay.BackButton'],
    [research, 'CostDialog', 'Cost.BackButton'],
  ] as const;
  for (const [button, panel, back] of ways) {
    await player.tap(button);
    expect(player.panel).toBe(panel);
    await player.tap(back);
    expect([player.panel, chosen(player)]).toEqual(['School', 'Sugar Butterfly']);
  }
});

/** Rubs the sugar, with this many strokes to and fro. */
async function rub(player: Player, strokes: number): Promise<void> {
  for (let i = 0; i < strokes; i++) await player.swipe(i % 2 ? 'left' : 'right');
}

test('by ear, the player researches a recipe, rubs it into shape, and is rewarded as its first maker', async () => {
  useRandom(() => 0);
  const player = await Player.blind();
  await grow(player, { points: [8] });
  await enter(player);
  await find(player, 'Research Sugar Rabbit');
  await player.doubleTap();
  await player.doubleTap();
  // Everything else is blocked meanwhile, so nothing is paid twice.
  expect(player.sent()).toEqual(['C2S_UnlockRecipe']);
  await player.wait(4000);
  expect(player.heard().trim()).toBe('Rub the screen to and fro');
  for (let i = 0; i < 3; i++) await player.doubleTap();
  await player.wait(5000);
  expect(player.heard()).toBe('Rub the screen to and fro');
  await rub(player, 34);
  await player.wait(1000);
  expect(lines(player)).toEqual([
    'A good start',
    'It takes shape',
    'Nearly done',
    'It worked!,You have made Sugar Rabbit,You are the first to make it, your gift,10 Gems,it comes next,' +
      'Everybody bites off the ears first.,double tap to go on',
  ]);
  await player.wait(1000);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/10 Gems/)]);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^Research Sugar Butterfly/)]);
  expect(game.CareerManager.canCardCelebration).toBe(true);
  await grow(player, { points: [30] });
  await find(player, 'Research Sugar Butterfly');
  await player.doubleTap();
  await player.wait(4000);
  expect(player.heard().trim()).toBe('Rub the screen to and fro');
});

test.each([
  ['"Come in!"', false],
  ['a refusal that cuts off "Come in!"', true],
])('by ear, a double tap during %s does not try the recipe that comes next', async (_, isCutOff) => {
  const player = await Player.blind();
  await grow(player, { points: [8] });
  await enter(player);
  await find(player, 'Research Sugar Rabbit');
  await player.swipe('up');
  await player.doubleTap();
  if (isCutOff) {
    expectConsole('Received Error Message');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 212 });
    await player.wait(100);
  }
  await player.doubleTap();
  expect([player.sent(), lines(player).at(-1)]).toEqual([[], expect.stringMatching(/^Research Sugar Rabbit/)]);
  await player.doubleTap();
  expect(player.sent()).toEqual(['C2S_UnlockRecipe']);
});

test('by ear, the chosen recipe stays after the reward of a lesson', async () => {
  const player = await Player.blind();
  await enter(player);
  await find(player, 'Next recipe');
  await player.doubleTap();
  const [recipe] = lines(player);
  expect(recipe).toContain('Sugar Butterfly');
  await find(player, 'Lessons');
  await player.doubleTap();
  // The lesson begins and ends, and the reward closes.
  for (const panel of ['School', 'RewardDialog', 'School']) {
    await player.doubleTap();
    await player.wait(9000);
    expect(player.panel).toBe(panel);
  }
  await player.swipe('up');
  expect(await find(player, 'Research')).toContain('Sugar Butterfly');
});

test('by ear, a double tap during "Come in!" does not try the recipe to which the main task leads', async () => {
  const player = await Player.blind({ task: LEARN_RECIPE });
  await grow(player, { points: [8] });
  game.RookieManager.isSent = true;
  await player.openOver('School', 101);
  await player.doubleTap();
  player.sent();
  await player.doubleTap();
  expect([player.sent(), lines(player).at(-1)]).toEqual([[], expect.stringMatching(/^Research Sugar Rabbit/)]);
});

test('dough can also be kneaded with the keyboard', async () => {
  useRandom(() => 0);
  const player = await Player.blind({ career: 102 });
  const press = keyboard();
  await player.openOver('School', 102);
  player.servers.game.act('pat', ({ role }) => train(role, 8, 20));
  // Keys pressed before a panel opens aren't meant for it, and a busy machine reports keys late.
  await player.wait(1000);
  press('Enter');
  await player.wait(5000);
  press('ArrowLeft');
  await player.wait(400);
  for (let i = 0; i < 12 && !lines(player).at(-1)?.startsWith('Research'); i++) {
    press('ArrowRight');
    await player.wait(400);
  }
  press('Enter');
  await player.wait(5000);
  expect(lines(player).at(-1)).toBe('Tap the screen again and again');
  for (let i = 0; i < 15; i++) press('Enter');
  // Each press of the key taps twice, and thirty taps are enough.
  await player.wait(3000);
  expect(lines(player).at(-1)).toMatch(/^It worked!,You have made Dough Chick/);
});

/** The keys of a player without a touch screen. */
function keyboard(): (key: string) => void {
  const hears: Record<string, (event: object) => void> = {};
  hearKeys({ addEventListener: (type: string, hear: (event: object) => void) => (hears[type] = hear) } as never);
  return (key) => hears.keydown?.({ key, timeStamp: performance.now(), preventDefault: () => {} });
}

test('the mascot works along with the player, and a hand shows what to do when the player pauses', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [8] });
  await enter(player);
  await player.tap(research);
  await player.wait(2000);
  const [figure, hand] = [player.node<Skeleton>('SmallGame_NH.Spine'), player.node('SmallGame_NH.HandNH')];
  expect([figure.animation, hand.visible]).toEqual(['Idle', true]);
  await rub(player, 3);
  expect([figure.animation, hand.visible]).toEqual(['Action_nh', false]);
  await player.wait(1000);
  expect([figure.animation, hand.visible]).toEqual(['Idle', false]);
  await player.wait(1500);
  expect(hand.visible).toBe(true);
});

test('the picture of the work appears bit by bit as the player rubs', async () => {
  useRandom(() => 0);
  const player = await Player.sighted();
  await grow(player, { points: [20], recipes: { [RABBIT]: 1 } });
  await enter(player);
  await player.tap(research);
  await player.wait(2000);
  const work = player.node<Image>('SmallGame_NH.Work');
  expect([work.skin, work.alpha]).toEqual([expect.stringContaining('sugar_butterfly'), 0]);
  await rub(player, 14);
  expect(work.alpha).toBe(0.5);
  await rub(player, 14);
  expect(work.alpha).toBe(1);
});

test('a hard recipe takes several successes before its product can be made', async () => {
  useRandom(() => 0);
  const player = await Player.sighted({ level: 15 });
  await grow(player, { level: 3, points: [220, 220, 20], recipes: { 110009: 2 } });
  await player.openOver('School', 101, undefined, 110009);
  const left = () => player.texts('Main.Detail.Need.Box_3').at(-1);
  const products = () => game.SceneManager.getProductListById(1025, 9);
  const canMake = () => products().find(({ itemTable }) => itemTable.id === 108007)?.owned;
  expect(left()).toBe('Successes to go: 1');
  useRandom(() => 0.99);
  await player.tap(research);
  await player.wait(2000);
  expect(player.texts('Result')).toEqual(expect.arrayContaining(['Nearly!', expect.stringMatching(/^Energy.*×3/)]));
  await player.tap('Result.CloseBtn');
  expect([left(), canMake()]).toEqual(['Successes to go: 1', false]);
  useRandom(() => 0);
  await player.tap(research);
  await player.wait(2000);
  await rub(player, 34);
  await player.wait(2000);
  expect(canMake()).toBe(true);
  await player.tap('Picture.CloseBtn');
  expect([player.toasts().join(), player.node('Picture').visible]).toEqual([expect.stringMatching(/Gems.*10/), false]);
});

test('after a success with a hard recipe, the player hears and sees how many more it takes', async () => {
  useRandom(() => 0);
  const player = await Player.blind();
  await grow(player, { level: 3, points: [220, 220, 20], recipes: { 110002: 1, 110004: 1, 110005: 1, 110006: 2 } });
  await player.openOver('School', 101, undefined, 110009);
  await find(player, 'Research Sugar');
  await player.doubleTap();
  await player.wait(4000);
  await rub(player, 34);
  await player.wait(1000);
  const left = 'Successes to go: 2';
  expect([lines(player).at(-1), player.texts('Picture')]).toEqual([
    expect.stringMatching(`^It worked!,.*,${left},double tap to go on$`),
    expect.arrayContaining([left]),
  ]);
});

test('a failure that gives nothing back leads straight to the recipes', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [8] });
  await enter(player);
  change('RecipeCfg', RABBIT, { costCount: [1], successProbability: 0 });
  const release = player.servers.game.hold('S2C_UnlockRecipe');
  await player.tap(research);
  await player.tap(research);
  expect(player.played().at(-1)).toBe('refuse');
  release();
  await player.wait(2100);
  expect(player.toasts()).toContain('Not this time. Try again!');
  await player.tap(research);
  expect(player.sent()).toEqual(['C2S_UnlockRecipe', 'C2S_UnlockRecipe']);
});

test.each(['blind', 'sighted'] as const)(
  'a %s player can log in again after losing the connection during research',
  async (sense) => {
    const player = await Player[sense]();
    await grow(player, { points: [8] });
    await enter(player);
    if (sense === 'sighted') await player.tap(research);
    else {
      await find(player, 'Research Sugar Rabbit');
      await player.doubleTap();
    }
    await player.wait(4000);
    await rub(player, 2);
    expect(player.node('SmallGame_NH').visible).toBe(true);
    expectConsole('Received Error Message');
    expectConsole('Maximum reconnection attempts reached');
    player.servers.game.say('S2C_ErrorResponse', { error_code: 6 });
    await player.wait(1000);
    expect(player.panel).toBe('ErrorDialog');
    if (sense === 'sighted') await player.tap('TextBox.ConfirmButton');
    else await player.doubleTap();
    expect(player.panel).toBe('Load');
  },
);

test('by ear, a player without enough energy hears what is missing, and then where to get it', async () => {
  const player = await Player.blind();
  await grow(player, { points: [8] });
  await player.change(({ role }) => Object.assign(role.currencies, { 107: 5 }));
  await enter(player);
  await find(player, 'Research Sugar Rabbit');
  await player.doubleTap();
  await player.wait(3000);
  expect([player.panel, lines(player).slice(1)]).toEqual(['CostDialog', ['Not enough: Energy', expect.anything()]]);
});

// ---- first makers ----

test('a player can congratulate each first maker only once', async () => {
  const player = await Player.blind({ coins: 0 });
  player.servers.game.act('ann', place({ avatar: 101, name: '<b>Ann', career: 101 }));
  player.servers.game.act('ann', (turn) => {
    turn.town.firstMakers.push({ recipe: RABBIT, role: turn.role.info.role_id, level: 1 });
  });
  await enter(player);
  await find(player, 'First makers');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Sugar Rabbit, level 1,first maker,<b>Ann,double tap to congratulate，?/);
  expect(player.texts('First.List_7.0')).toContain('&lt;b>Ann');
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/50 Coins/)]);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Sugar Rabbit, level 1,first maker,<b>Ann,already collected,/);
  await player.wait(5000);
  player.sent();
  player.played();
  await player.doubleTap();
  expect([player.heard(), player.sent(), player.played()]).toEqual(['already collected', [], ['refuse']]);
  await player.swipe('right');
  expect(player.heard()).toBe('Sugar Butterfly, level 1,first maker,None yet');
});
