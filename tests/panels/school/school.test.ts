import { afterEach, expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { train } from '../../../server/turn/skills.ts';
import { game } from '../../../src/core/game.ts';
import { type List, useRandom } from '../../../src/engine/index.ts';
import { Player } from '../../harness/player.ts';
import { change } from '../../harness/rows.ts';
import { BOILING, RABBIT, SAND } from '../../harness/things.ts';
import { swipeTo } from '../main/town.ts';
import { enter, find, grow, lines } from './craft.ts';
import '../../harness/exact.ts';

afterEach(() => useRandom());

const lesson = (place: number) => `Study.Bg.List_4.${place}.Bottom.Button_List_4`;

// ---- lessons ----

test('the same button starts and ends a lesson, and asks first if points would be lost', async () => {
  const player = await Player.sighted({ coins: 120 });
  await grow(player, { points: [38] });
  await enter(player);
  await player.tap('Main.Function.StudyBtn');
  expect(player.texts(lesson(0)).join()).toMatch(/ 50 Study$/);
  expect(player.texts('Study.Bg.List_4.0')).toContain('Pouring ×2');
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
  expect(player.toasts()).toContain('Full for now. Level up your craft, or learn something else');
  // 70 of the 120 coins are left.
  await player.tap(lesson(1));
  await player.tap(lesson(1));
  expect(player.node(lesson(1)).gray).toBe(true);
  await player.tap(lesson(1));
  expect([player.sent().length, player.toasts().at(-1)]).toEqual([2, 'Not enough: Coins']);
});

test('a lesson of the second craft has its own price and time', async () => {
  const player = await Player.blind({ coins: 900 });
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
  expect(player.heard()).toMatch(/^Pouring,costs 500 Coins,you have only 400,.*,4 points now,/);
});

test.each([
  { points: 97, promise: 'brings 3 points', gain: 3 },
  { points: 93, promise: 'brings 4 points,and 3 more for your practice', gain: 7 },
])(
  'by ear, with $points of 100 points a lesson promises the $gain that it brings',
  async ({ points, promise, gain }) => {
    const player = await Player.blind({ coins: 1000 });
    await grow(player, { level: 2, points: [points] });
    await enter(player);
    await find(player, 'Lessons');
    await player.doubleTap();
    await find(player, 'Pouring');
    expect(game.PanelManager.curCtrl?.getTTS()).toContain(`,${promise},double tap to study,`);
    await player.learnPrice();
    await player.doubleTap();
    await player.wait(1000);
    await player.doubleTap();
    player.heard();
    await player.doubleTap();
    expect(player.heard()).toContain(`received,${gain} Pouring,`);
  },
);

test('by ear, the lessons open at the first one with room for more points', async () => {
  const player = await Player.blind({ coins: 1000 });
  await grow(player, { points: [40] });
  await enter(player);
  await find(player, 'Lessons');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Sugar Boiling,costs .*double tap to study/);
});

test('by ear, a short lesson is reported as learnt at once, even while its price is being read', async () => {
  const player = await Player.blind({ coins: 1000 });
  await enter(player);
  await find(player, 'Lessons');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^Pouring,costs /);
  await player.doubleTap();
  await player.wait(0);
  expect(player.heard()).toBe('Pouring,learnt,double tap to collect the points');
});

test('by ear, the second of two quick double taps opens the lessons, without a wait for the greeting', async () => {
  const player = await Player.blind();
  await player.openOver('School', 101);
  for (const _ of ['craft', 'lessons']) await player.doubleTap();
  expect(player.heard().split('\n').at(-1)).toMatch(/^Pouring,costs /);
});

test('the lessons get a red dot as soon as one of them is over', async () => {
  const player = await Player.sighted({ coins: 50 });
  await enter(player);
  change('SubAttributeSchoolCfg', 301, { learnTime: 60 });
  await player.tap('Main.Function.StudyBtn');
  await player.tap(lesson(0));
  await player.tap('Study.CloseButton');
  const isMarked = () => !!player.node('Main.Function.StudyBtn').child('RedPoint')?.visible;
  expect(isMarked()).toBe(false);
  await player.wait(60_000);
  expect(isMarked()).toBe(true);
});

test('by ear, sand or gems speed up a long lesson, and the player is back at the lessons', async () => {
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
  await player.change(place({ items: { [SAND]: 1000 } }));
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

test.each([
  ['its lessons', 36, 'Lessons'],
  ['the next level, once there are enough points', 40, 'Level up,now level 1,ready'],
])('by ear, a main task to raise the craft leads to %s', async (_, points, begin) => {
  const player = await Player.blind({ level: 5, task: 1000023 });
  await grow(player, { points: [points] });
  await swipeTo(player, 'Main task');
  for (const _ of ['hint', 'school', 'inside']) await player.doubleTap();
  await player.wait(3000);
  expect(lines(player).at(-1)).toMatch(new RegExp(`^${begin}`));
});

test('by ear, the player levels up a craft, and hears what that brings', async () => {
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
  await player.swipe('right');
  expect(lines(player).at(-1)).toBe('Studio');
  await player.swipe('left');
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

test('a failed level-up costs a few points, and improves the chance of the next try for a while', async () => {
  const player = await Player.sighted({ level: 15 });
  await grow(player, { level: 4, points: [370, 370, 370, 370, 370] });
  await enter(player);
  await player.tap('Main.Function.OpenUpgradeBtn');
  // The chance is 30 %, and a skill adds a tenth of that.
  expect(player.texts('Upgrade.Bg.Info')).toEqual(expect.arrayContaining(['33%']));
  expect(player.texts('Upgrade.Bg.Info.Fail')).toEqual([]);
  useRandom(() => 0.9);
  await player.tap('Upgrade.Bg.Info.UpgradeBtn');
  await player.wait(3000);
  expect(player.texts('UpgradeResult').join()).toMatch(/Patterns: -44,.*easier,.*29m 5\ds left,.*5%.*Not this time/);
  await player.tap('UpgradeResult.ConfirmBtn');
  await player.wait(1_800_000);
  await player.tap('Study.Bg.OpenUpgradeBtn');
  expect(player.texts('Upgrade.Bg').join()).toMatch(/Sugar lesson points: 1850/);
});

test('at the highest level, only the point limit is shown, and no red dot promises another level', async () => {
  const player = await Player.blind({ level: 60 });
  await grow(player, { level: 12 });
  await enter(player);
  expect(game.RedPointManager.checkRedPoint(32, 101)).toBe(false);
  await find(player, 'Level up,now level 12,This is the highest level');
  await player.doubleTap();
  expect(player.heard()).toBe('This is the highest level,limit 5400');
  expect(player.texts('Upgrade.Bg')).toEqual(
    ['12', 'This is the highest level', 'Point limit', '5400', '', 'Craft level'].filter(Boolean),
  );
});

// ---- getting around ----

test('touch exploration finds each part of the school, and adds no step to the way back', async () => {
  const player = await Player.blind();
  await player.openOver('School', 101);
  player.heard();
  for (const [spot, said] of [
    ['info2Button', /^Sugar picture,Sugar Rabbit/],
    ['info5Button', /^To research it/],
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
    'Sugar Rabbit',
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

test('by ear, the studio of the second craft leads to the school of that craft', async () => {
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

test('by ear, the school opens at the recipe that the player chose in the studio', async () => {
  const player = await Player.blind();
  await player.openOver('Invent', 101);
  player.heard();
  while (!player.heard().startsWith('Sugar Butterfly')) await player.swipe('right');
  await player.doubleTap();
  expect([player.panel, player.heard()]).toEqual(['School', expect.stringMatching(/^Sugar picture,Sugar Butterfly,/)]);
});

test.each(['School', 'Invent'] as const)(
  'the music of the craft goes on after the connection was lost: %s',
  async (key) => {
    const player = await Player.sighted();
    await player.openOver(key, 101);
    game.WebSocketManager.tempClose();
    await player.wait(5000);
    const music = player.devices.sounds.filter(({ loop, playing }) => loop && playing);
    expect(music.map(({ url }) => url)).toEqual(['resources/music/school.mp3']);
  },
);
