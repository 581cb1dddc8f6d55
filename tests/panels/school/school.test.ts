import { afterEach, expect, test } from 'vitest';
import { openSkills } from '../../../server/features/careers.ts';
import { place } from '../../../server/place.ts';
import { train } from '../../../server/skills.ts';
import { row } from '../../../server/tables.ts';
import { game } from '../../../src/core/game.ts';
import type { Tables } from '../../../src/core/tables.gen.ts';
import { hearKeys } from '../../../src/engine/browser/keyboard.ts';
import { type List, type Skeleton, stage, useRandom } from '../../../src/engine/index.ts';
import { expectConsole } from '../../harness/console.ts';
import { Player } from '../../harness/player.ts';
import '../../harness/exact.ts';

const BOILING = 4;
const RABBIT = 110002;
const SAND = 107001;

const lesson = (place: number) => `Study.Bg.List_4.${place}.Bottom.Button_List_4`;
const research = 'Main.Detail.Need.Box_3.ExeBtn';

interface Craft {
  level?: number;
  /** Points of the first attributes. */
  points?: readonly number[];
  /** Recipes, with the tries that have succeeded. */
  recipes?: Readonly<Record<number, number>>;
}

/** The craft of a player stands there. */
async function grow(player: Player, { level = 1, points = [], recipes = {} }: Craft, name = 'pat'): Promise<void> {
  player.servers.game.act(name, ({ role, now }) => {
    const [craft] = role.careers;
    if (!craft) return;
    craft.profession_level = level;
    openSkills(role, craft);
    for (const [i, count] of points.entries()) train(role, craft.sub_attributes[i]?.sub_attribute_id ?? 0, count);
    for (const [id, count] of Object.entries(recipes)) {
      const time = count >= row('RecipeCfg', Number(id)).successCount ? now : 0;
      role.recipes.push({ recipe_id: Number(id), receive_reward: false, time, unlock_recipe_count: count });
    }
  });
  await player.wait(0);
}

const undo: (() => void)[] = [];
afterEach(() => {
  for (const back of undo.splice(0)) back();
  useRandom();
});

/** Changes a data row for client and server, until the test is over. */
function change<K extends 'SubAttributeSchoolCfg' | 'RecipeCfg'>(
  table: K,
  id: number,
  fields: Partial<Tables[K]>,
): void {
  for (const one of [row(table, id), game.JsonTool.getExcelData(table, id) as Tables[K]]) {
    const before = { ...one };
    undo.push(() => Object.assign(one, before));
    Object.assign(one, fields);
  }
}

/** By ear the lessons come first; the recipes stand before them. */
async function toRecipes(player: Player): Promise<void> {
  expect(player.heard()).toMatch(/\nLessons/);
  while (!/^(Sugar|Dough) (picture|figure)/.test(player.heard())) await player.swipe('left');
}

/** Opens the school, by ear as far as its recipes. */
async function enter(player: Player): Promise<void> {
  await player.openOver('School', 101);
  if (game.AccessHandler.isAccessibility) await player.doubleTap();
  await player.wait(3000);
  if (game.AccessHandler.isAccessibility) await toRecipes(player);
  player.heard();
  player.sent();
  player.played();
}

const lines = (player: Player) => player.heard().split('\n');

/** Swipes on until an entry begins so. */
async function find(player: Player, start: string): Promise<string> {
  for (let i = 0; i < 20; i++) {
    const heard = lines(player).at(-1) ?? '';
    if (heard.startsWith(start)) return heard;
    await player.swipe('right');
  }
  throw new Error(`Nothing begins with ${start}`);
}

// ---- lessons ----

test('a lesson is begun and ended by the same button, and asks before points are lost', async () => {
  const player = await Player.sighted({ coins: 120 });
  await grow(player, { points: [38] });
  await enter(player);
  await player.tap('Main.Function.StudyBtn');
  expect(player.texts(lesson(0)).join()).toMatch(/ 50\nStudy$/);
  await player.tap(lesson(0));
  expect([player.toasts(), player.texts(lesson(0))]).toEqual([[], ['Finish']]);
  await player.tap(lesson(0));
  expect([player.panel, player.sent()]).toEqual(['Dialog', ['C2S_LearnSubAttributes']]);
  await player.tap('TextBox.Cancel');
  expect([player.panel, player.sent(), player.texts(lesson(0))]).toEqual(['School', [], ['Finish']]);
  await player.tap(lesson(0));
  await player.tap('TextBox.Confirm');
  expect(player.toasts().join()).toMatch(/Pouring.*2/);
  expect(player.texts('Study.Bg.List_4.0')).toContain('40/40');
  player.sent();
  await player.tap(lesson(0));
  expect(player.toasts()).toContain('Full for now. Level up your craft first');
  // 70 of the 120 coins are left.
  await player.tap(lesson(1));
  await player.tap(lesson(1));
  expect(player.node(lesson(1)).gray).toBe(true);
  await player.tap(lesson(1));
  expect([player.sent().length, player.toasts().at(-1)]).toEqual([2, 'Not enough: Coins']);
});

test('a lesson of the second craft has its own price and time', async () => {
  const player = await Player.blind({ coins: 1000 });
  player.servers.game.act('pat', ({ role }) => {
    const [craft] = role.careers;
    if (craft) craft.sort = 2;
  });
  player.servers.game.say('S2C_PushProfessionInfo', {
    profession_info: player.servers.game.world.role('pat', 1)?.careers,
  });
  await enter(player);
  change('SubAttributeSchoolCfg', 301, { learnTime: 60, otherCareerLearnTime: 600 });
  await find(player, 'Lessons');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Pouring,costs 500 Coins,brings 4 points,double tap to study/);
  await player.doubleTap();
  await player.wait(6000);
  expect(lines(player).at(0)).toBe('The lesson begins');
  await player.wait(580_000);
  player.heard();
  await player.swipe('right');
  await player.swipe('left');
  expect(lines(player).at(-1)).toMatch(/^Pouring,\d+ seconds left,double tap to speed it up$/);
  expect(game.CareerManager.checkStudyFinish()).toBe(false);
  await player.wait(20_000);
  expect([game.CareerManager.checkStudyFinish(), player.played()]).toEqual([
    true,
    expect.arrayContaining(['finished']),
  ]);
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toMatch(/4 Pouring/);
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Pouring,costs 500 Coins.*,4 points now,/);
});

test('a long lesson is sped up with sand or gems, and the lessons are open again afterwards', async () => {
  const player = await Player.blind({ gems: 10, items: {} });
  await enter(player);
  change('SubAttributeSchoolCfg', 401, { learnTime: 605 });
  await find(player, 'Lessons');
  await player.doubleTap();
  await player.swipe('right');
  await player.doubleTap();
  await player.wait(6000);
  player.heard();
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual([
    'CostDialog',
    '4 Gems,Finish now,Sugar Boiling,Double tap to buy,you have 10 Gems',
  ]);
  await player.swipe('up');
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^Sugar Boiling,\d+ minutes/)]);
  player.servers.game.act('pat', place({ items: { [SAND]: 1000 } }));
  await player.wait(0);
  await player.doubleTap();
  expect(player.panel).toBe('SpeedUp');
  await player.learnPrice();
  await player.doubleTap();
  expect(player.asked('C2S_LearnSpeedUp')).toMatchObject({ profession_id: 101, sub_attribute_id: BOILING });
  await player.wait(10_000);
  await player.swipe('left');
  await player.swipe('right');
  expect([player.panel, lines(player).at(-1)]).toEqual(['School', expect.stringMatching(/^Sugar Boiling,learnt,/)]);
});

// ---- levels ----

test('by ear a craft rises, and the player hears what that brings', async () => {
  useRandom(() => 0);
  const player = await Player.blind({ level: 5 });
  await grow(player, { points: [20, 16] });
  await enter(player);
  await find(player, 'Level up,now level 1,something is still missing');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^What the next level brings,conditions still missing: 1,/);
  await player.swipe('right');
  await player.swipe('right');
  expect(lines(player)).toEqual(['Reach player level 4,reached', 'Sugar lesson points: 40,not yet reached,36 so far']);
  await grow(player, { points: [4] });
  await player.swipe('up');
  await player.doubleTap();
  player.heard();
  await player.doubleTap();
  expect(player.heard()).toBe('Your chance is 100%,made up of,100% from your craft');
  await player.swipe('right');
  await player.swipe('right');
  expect(lines(player).at(-1)).toBe('Level up now, double tap');
  await player.doubleTap();
  expect(player.played()).toContain('monkey_glad');
  await player.swipe('right');
  expect(player.heard()).toBe('');
  await player.wait(2500);
  expect(player.heard()).toMatch(
    /^Your craft has grown!,Level 2,.*limit from 40 to 100,new lessons: Line Drawing,Pressing,new recipes: Sugar Carp/,
  );
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Line Drawing,costs 100 Coins/);
  await player.swipe('up');
  await player.swipe('up');
  expect(lines(player).at(-1)).toMatch(/^School of Sugar Painting,level 2/);
});

test('a failure costs a few points and makes the next try likelier for a while', async () => {
  const player = await Player.sighted({ level: 15 });
  await grow(player, { level: 4, points: [370, 370, 370, 370, 370] });
  await enter(player);
  await player.tap('Main.Function.OpenUpgradeBtn');
  // 30 % in a hundred, and a tenth of that by a skill.
  expect(player.texts('Upgrade.Bg.Info')).toEqual(expect.arrayContaining(['33%']));
  useRandom(() => 0.9);
  await player.tap('Upgrade.Bg.Info.UpgradeBtn');
  await player.wait(3000);
  expect(player.texts('UpgradeResult').join()).toMatch(/Pouring: -44,.*easier,.*29m 5\ds left,.*5%.*Not this time/);
  await player.tap('UpgradeResult.ConfirmBtn');
  await player.wait(1_800_000);
  await player.tap('Study.Bg.OpenUpgradeBtn');
  expect(player.texts('Upgrade.Bg').join()).toMatch(/Sugar lesson points: 1850/);
});

test('after the highest level only the limit shows, and nothing promises another one', async () => {
  const player = await Player.blind({ level: 60 });
  await grow(player, { level: 12 });
  await enter(player);
  expect(game.RedPointManager.checkRedPoint(32, 101)).toBe(false);
  await find(player, 'Level up,now level 12,This is the highest level');
  await player.doubleTap();
  expect(player.heard()).toBe('This is the highest level,limit 5400');
  expect(player.texts('Upgrade.Bg')).toEqual(
    ['12', 'This is the highest level', 'Lesson limit', '5400', '', 'Craft level'].filter(Boolean),
  );
});

// ---- recipes ----

test('the carousel begins with the first recipe that is not known, and goes one step at a time', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [30], recipes: { [RABBIT]: 1 } });
  await enter(player);
  const name = () => player.texts('Main.Detail.Title')[0];
  expect(name()).toBe('Sugar Butterfly');
  const sweep = async (by: 1 | -1) => {
    const { x, y } = player.node('Main.Detail.CoverBox').toStage(313, 140);
    await player.fingers.drag({ x: x + 100 * by, y }, { x: x - 100 * by, y }, { ms: 60 });
  };
  stage.touch('down', 1, 500, 400);
  stage.touch('move', 1, 200, 400);
  stage.touch('up', 1, 200, 400);
  stage.touch('down', 1, 500, 400);
  stage.touch('move', 1, 200, 400);
  stage.touch('up', 1, 200, 400);
  await player.wait(600);
  expect(name()).toBe('Sugar Carp');
  for (const _ of [1, 2, 3]) {
    await sweep(1);
    await player.wait(500);
  }
  expect(name()).toBe('Sugar Snail');
  await sweep(1);
  await player.wait(500);
  expect(name()).toBe('Sugar Rabbit');
  expect(player.texts('Main.Detail.Need')).toContain('You know this recipe');
});

/** Rubs the sugar until something else happens, in strokes as long as a finger likes them. */
async function rub(player: Player, strokes: number): Promise<void> {
  for (let i = 0; i < strokes; i++) await player.swipe(i % 2 ? 'left' : 'right');
}

test('a blind player finds out a recipe, makes it with her own hands, and is the first of all', async () => {
  useRandom(() => 0);
  const player = await Player.blind();
  await grow(player, { points: [8] });
  await enter(player);
  await find(player, 'Research Sugar Rabbit');
  await player.doubleTap();
  await player.doubleTap();
  // All else is locked meanwhile, so nothing is paid twice.
  expect(player.sent()).toEqual(['C2S_UnlockRecipe']);
  await player.wait(4000);
  expect(player.heard().trim()).toBe('Rub the screen to and fro');
  await rub(player, 34);
  await player.wait(1000);
  expect(lines(player)).toEqual([
    'A good start',
    'It takes shape',
    'Nearly done',
    'It worked!,You have made Sugar Rabbit,You are the first of all to make it, your gift,10 Gems,it comes next,' +
      'Everybody bites off the ears first.,double tap to go on',
  ]);
  await player.wait(1000);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['RewardDialog', expect.stringMatching(/10 Gems/)]);
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^Research Sugar Butterfly/)]);
  expect(game.CareerManager.canCardCelebration).toBe(true);
});

test('with keys dough is kneaded, too; what is passed over is not told', async () => {
  useRandom(() => 0);
  const player = await Player.blind({ career: 102 });
  const press = keyboard();
  await player.openOver('School', 102);
  player.servers.game.act('pat', ({ role }) => train(role, 8, 20));
  await player.wait(0);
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
  const heard: ((event: object) => void)[] = [];
  hearKeys({ addEventListener: (_: string, hear: (event: object) => void) => heard.push(hear) } as never);
  return (key) => heard[0]?.({ key, timeStamp: performance.now(), preventDefault: () => {} });
}

test('the mascot works along, and the hand shows again what to do when the player rests', async () => {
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

test('a hard recipe takes several successes, and only then its product can be made', async () => {
  useRandom(() => 0);
  const player = await Player.sighted({ level: 15 });
  await grow(player, { level: 3, points: [220, 220, 20], recipes: { 110009: 1 } });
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

test('who has found out a part of a hard recipe is told how much is left', async () => {
  useRandom(() => 0);
  const player = await Player.blind();
  await grow(player, { level: 3, points: [220, 220, 20], recipes: { 110002: 1, 110004: 1, 110005: 1, 110006: 2 } });
  await player.openOver('School', 101, undefined, 110009);
  await find(player, 'Research Sugar');
  await player.doubleTap();
  await player.wait(4000);
  await rub(player, 34);
  await player.wait(1000);
  const left = 'Successes to go: 1';
  expect([lines(player).at(-1), player.texts('Picture')]).toEqual([
    expect.stringMatching(`^It worked!,.*,${left},double tap to go on$`),
    expect.arrayContaining([left]),
  ]);
});

test('a failure that gives nothing back leads to the recipes at once', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [8] });
  await enter(player);
  change('RecipeCfg', RABBIT, { costCount: [1], successProbability: 0 });
  const release = player.servers.game.hold('S2C_UnlockRecipe');
  await player.tap(research);
  await player.tap(research);
  release();
  await player.wait(2100);
  expect(player.toasts()).toContain('Not this time. Try again!');
  await player.tap(research);
  expect(player.sent()).toEqual(['C2S_UnlockRecipe', 'C2S_UnlockRecipe']);
});

test.each(['blind', 'sighted'] as const)(
  'when the connection ends in the middle of it, a %s player can go on',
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

test('without energy the player hears what is missing, and then where it comes from', async () => {
  const player = await Player.blind();
  await grow(player, { points: [8] });
  player.servers.game.act('pat', ({ role }) => Object.assign(role.currencies, { 107: 5 }));
  await player.wait(0);
  await enter(player);
  await find(player, 'Research Sugar Rabbit');
  await player.doubleTap();
  await player.wait(3000);
  expect([player.panel, lines(player).slice(1)]).toEqual(['CostDialog', ['Not enough: Energy', expect.anything()]]);
});

// ---- first makers ----

test('others congratulate the first maker, once', async () => {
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

// ---- ways ----

test('what the finger finds is said, and the way back stays as long as it was', async () => {
  const player = await Player.blind();
  await player.openOver('School', 101);
  player.heard();
  for (const [spot, said] of [
    ['info2Button', /^Sugar picture,Sugar Rabbit/],
    ['info5Button', /^To find it out/],
    ['Function.StudyBtn', /^Lessons/],
  ] as const) {
    await player.explore(`Main.${spot}`);
    expect(lines(player).at(-1)).toMatch(said);
  }
  await player.doubleTap();
  await player.explore('Study.Bg.List_4.1.Button_List_1');
  expect(lines(player).at(-1)).toMatch(/^Sugar Boiling/);
  await player.explore('Study.Bg.List_4.2.Button_List_1');
  expect(lines(player).at(-1)).toMatch(/^Pressing,locked/);
  await player.swipe('up');
  await player.swipe('up');
  expect(lines(player).at(-1)).toMatch(/^School of Sugar/);
  await player.explore('Main.Function.FirstBtn');
  expect(lines(player).at(-1)).toBe('First makers');
  await player.swipe('up');
  expect(player.panel).toBe('MainUI');
});

test('studio, school and album lead to one another', async () => {
  const player = await Player.sighted();
  await grow(player, { points: [30], recipes: { [RABBIT]: 1 } });
  await enter(player);
  await player.tap('Main.Function.OpenInventBtn');
  expect([player.panel, player.texts('Title')]).toEqual(['Invent', ['Sugar Painting Studio']]);
  const list = player.node<List>('List_5');
  expect([0, 1, 2].map((i) => player.texts(`List_5.${i}`).join())).toEqual([
    'Sugar Rabbit,You know this recipe',
    'Sugar Butterfly,Ready to research',
    expect.stringMatching(/^Sugar Carp,Sugar lesson points: .*30.*\/90$/),
  ]);
  expect(list.array).toHaveLength(6);
  await player.tap('InventInfo.Album.AlbumBtn');
  expect(player.panel).toBe('Album');
  await player.tap('BackButton');
  await player.tap('List_5.2.Button_List_5');
  expect([player.panel, player.texts('Main.Detail.Title')]).toEqual(['School', ['Sugar Carp']]);
  await player.tap('BackButton');
  expect(player.panel).toBe('MainUI');
});

test('from the studio of a second craft the player comes to its own school', async () => {
  const player = await Player.blind();
  player.servers.game.act('pat', ({ role }) => {
    role.info.breakthrough_level = 4;
  });
  game.SenderService.C2S_UnlockProfession({ profession_id: 102 });
  await player.wait(10);
  await player.openOver('Invent', 102);
  await player.swipe('right');
  await player.doubleTap();
  expect(lines(player).at(-1)).toMatch(/^School of Dough Sculpture,/);
  await player.swipe('right');
  await player.doubleTap();
  // The craft that changes goes to the end of the list.
  player.servers.game.act('pat', ({ role }) => train(role, BOILING, 4));
  await player.wait(3000);
  await player.swipe('up');
  expect(lines(player).at(-1)).toMatch(/^School of Sugar Painting,/);
  await player.explore('Main.Career.RightBtn');
  expect(lines(player).at(-1)).toMatch(/^School of Dough Sculpture,/);
  await player.explore('Main.info1Button');
  expect(lines(player).at(-1)).toMatch(/^School of Sugar Painting,/);
});

test('by ear a recipe chosen in the studio is told at once at the school', async () => {
  const player = await Player.blind();
  await player.openOver('Invent', 101);
  player.heard();
  while (!player.heard().startsWith('Sugar Butterfly')) await player.swipe('right');
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^Sugar picture,Sugar Butterfly,/)]);
});
