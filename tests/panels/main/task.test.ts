import { expect, test } from 'vitest';
import { place } from '../../../server/host/place.ts';
import { row, rows } from '../../../server/turn/tables.ts';
import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { stage } from '../../../src/engine/index.ts';
import { FINISHED } from '../../../src/rules/production.ts';
import { currency } from '../../../src/rules/things.ts';
import { Player } from '../../harness/player.ts';
import { GARDEN, KITCHEN, THEATRE } from '../../harness/things.ts';
import { leaveHelp, visit } from '../../harness/visit.ts';
import { building, learnAll, settle, swipeTo } from './town.ts';

/** Collect ten products. No story follows. */
const COLLECT = 1000022;
/** Rise in the career, at the school. */
const CAREER = 1000023;
/** Have a team of three. A story follows. */
const TEAM = 1000024;

/** The type of tasks that ask for a certain level of a building. */
const RAISE = 15;

/** Sets the player's main task and its progress. */
async function at(player: Player, task: number, currval = 0): Promise<Player> {
  await player.change((turn) => {
    place({ task, cards: { 1010: 1 } })(turn);
    turn.role.mainTask.currval = currval;
  });
  player.sent();
  return player;
}

/** Gives the player enough contribution for the first breakthrough. */
const contribute = ({ role }: Turn): void => {
  role.info.contribute = 80;
};

const press = (player: Player) => player.tap('BottomUI.TaskBox.TaskBtn');

test('an unfinished main task says what is missing and where, and a single hand points there for a while', async () => {
  const player = await at(await Player.sighted(), COLLECT, 3);
  expect(player.texts('BottomUI.TaskBox')[0]).toContain('3</font>/10');
  const hands = () => game.RookieManager.cursorList.length;
  await press(player);
  await player.wait(1000);
  await press(player);
  const missing = 'Snack Kitchen: 7 more to collect';
  expect([player.toasts(), hands(), player.sent()]).toEqual([[missing, missing], 1, []]);
  await player.wait(2000);
  expect(hands()).toBe(0);

  const listener = await at(await Player.blind(), COLLECT, 3);
  await swipeTo(listener, 'Main task,Collect what is finished: 3 of 10,not done yet');
  await listener.doubleTap();
  const place = '7 more to collect,double tap again for: Snack Kitchen';
  expect([listener.heard(), listener.played()]).toEqual([place, expect.arrayContaining(['refuse'])]);
  await listener.doubleTap();
  expect(listener.heard()).toMatch(/^Line 1,staff/);
});

test('whoever follows the hand at the task sees only the one at the place where it can be done', async () => {
  const player = await at(await Player.sighted(), COLLECT);
  const hand = () => player.node('BottomUI.TaskBox.Cursor_Hand').visible;
  await player.wait(34_000);
  expect(hand()).toBe(true);
  await press(player);
  expect([hand(), game.RookieManager.cursorList.length]).toEqual([false, 1]);
});

test('the hint of a task covers no button, not even the one at which the hand points', async () => {
  const player = await at(await Player.sighted(), COLLECT);
  await press(player);
  const [hint] = stage.find('root.Scene2D.Other.TipsPanel')?.nodes ?? [];
  expect(hint?.toStage(0, hint.height).y).toBeLessThan(player.node('RightUI.BigIndex').toStage(0, 0).y);
});

test('a task to collect products leads to a building where something is ready', async () => {
  const player = await at(await Player.blind(), COLLECT);
  const produce_line = [{ produce_queue: [{ produce_state: FINISHED, products_id: 401001 }] }] as never;
  await settle(player, [building(1, KITCHEN, 30, 30), building(2, GARDEN, 33, 33, { produce_line })]);
  await swipeTo(player, 'Main task');
  await player.doubleTap();
  expect(player.heard()).toMatch(/: Kitchen Garden$/);
});

test.each([
  ['upgrade a kitchen', 1000047, 'Snack Kitchen'],
  ['upgrade a theatre that needs no higher player level', 1000057, 'Town Theatre'],
  ['upgrade a garden by several levels', 1000068, 'Kitchen Garden'],
  ['have several staff at work in a garden', 1000036, 'Kitchen Garden'],
  ['make works of the craft', 1000021, 'Sugar Bench'],
])('the hint of a task to %s names the building', async (_, task, house) => {
  const player = await at(await Player.blind({ level: 10 }), task);
  await swipeTo(player, 'Main task');
  await player.doubleTap();
  expect(player.heard()).toMatch(new RegExp(`,double tap again for: ${house}$`));
});

test.each([
  ['a higher level', 1000055],
  ['a building that opens at a higher level', 1000052],
])('at the top level of a stage, a task that needs %s leads to the breakthrough', async (_, task) => {
  const player = await Player.blind({ level: 10, task });
  await player.change(contribute);
  await swipeTo(player, 'Main task');
  await player.doubleTap();
  expect(player.heard()).toBe('Break through to rise further,double tap again for: Your Profile');
  await player.doubleTap();
  await leaveHelp(player);
  await player.doubleTap();
  expect(player.heard()).toMatch(/\nBreakthrough,[^\n]*$/);
});

test('a player who lacks contribution for the breakthrough is led to the orders, which bring it', async () => {
  const player = await Player.blind({ level: 10, task: 1000055 });
  await swipeTo(player, 'Main task');
  await player.doubleTap();
  expect(player.heard()).toMatch(/^You need more contribution .*,double tap again for: Order Board$/);
});

test.each([
  ['upgrade a kitchen', 1000047, 'Upgrade,can be upgraded'],
  ['upgrade a theatre', 1000038, 'Upgrade,can be upgraded'],
  ['help people on the road', 1000035, 'On the road,'],
  ['send out a ship', 1000037, 'Morning Heron,'],
  ['reach a higher level', 1000055, 'All orders,'],
  ['build a house for which contribution is missing', 1000052, 'All orders,'],
  ['have more staff', 1000041, 'Little Swallow,not on your team yet,', 3],
])('by ear: a task to %s leads to the entry for it', async (_, task, entry, taps = 2) => {
  const player = await Player.blind({ level: 10, buildings: { [KITCHEN]: 1, [THEATRE]: 1 } });
  await learnAll(player);
  await at(player, task);
  await swipeTo(player, 'Main task');
  for (let i = 0; i < taps; i++) await player.doubleTap();
  expect(player.heard()).toContain(`\n${entry}`);
});

test('every task to upgrade a building leads to that building', () => {
  const tasks = rows('MainTaskCfg').filter(({ taskType, param1 }) => taskType === RAISE && param1 > 1);
  const shown = tasks.map(({ guideId }) => row('JumpPosition', guideId).BuildId);
  expect(shown).toEqual(tasks.map(({ param2 }) => param2));
});

test('a task for a missing building leads to where it is built, and one for a missing helper to the staff', async () => {
  const player = await Player.blind({ task: 1000007, buildings: {} });
  const ask = async () => {
    await swipeTo(player, 'Main task');
    await player.doubleTap();
    return player.heard();
  };
  expect(await ask()).toBe("Snack Kitchen isn't built yet,double tap again for: Build something new");
  await settle(player, [building(1, KITCHEN, 30, 30, { state: 1, build_time: 1 })]);
  game.PanelManager.closeAllPanel();
  player.heard();
  expect(await ask()).toBe("Snack Kitchen isn't built yet,double tap again for: Snack Kitchen");
  await player.doubleTap();
  expect(player.sent()).toContain('C2S_ConstructionStop');

  const other = await Player.blind({ task: 1000019, cards: {} });
  await swipeTo(other, 'Main task');
  await other.doubleTap();
  expect(other.heard()).toBe("Chestnut isn't on your team yet,double tap again for: Staff");
});

test('a tap on a finished task hands it in, or first opens the story that follows', async () => {
  const player = await at(await Player.sighted(), COLLECT, 10);
  await press(player);
  expect([player.sent(), game.RoleManager.getMainTaskInfo()?.currTaskId]).toEqual([['C2S_FinishMainTask'], 1000023]);
  await at(player, TEAM, 3);
  await press(player);
  expect([player.panel, player.sent()]).toEqual(['PlotDialog', []]);
  // On a slow line the task still reads as finished after its story.
  player.servers.line.delay = 1000;
  while (player.panel === 'PlotDialog') {
    await player.time.advance(600);
    await player.tap('Bg.SureButton');
  }
  await player.time.advance(600);
  await press(player);
  expect([player.panel, player.sent()]).toEqual(['MainUI', ['C2S_FinishMainTask']]);
});

test('a finished task is announced once, over any panel', async () => {
  const player = await at(await Player.sighted(), COLLECT, 9);
  const banner = () => stage.find('root.Scene2D.Other.TaskFinish');
  await player.openOver('Setting');
  player.servers.game.act('pat', ({ did }) => did('harvest', 102007, 1, 1008));
  await player.wait(800);
  expect([banner()?.visible, banner()?.x, player.sent()]).toEqual([true, 0, ['C2S_MainTask_SetStatus']]);
  await player.wait(1500);
  expect([banner()?.visible, player.sent()]).toEqual([false, []]);
});

test('by ear: a finished task is announced after the reward that came with it', async () => {
  const player = await at(await Player.blind(), COLLECT, 9);
  player.heard();
  player.servers.game.act('pat', ({ did, reward }) => {
    did('harvest', 102007, 1, 1008);
    reward(currency(102, 5));
  });
  await player.wait(10_000);
  expect(player.heard()).toBe('You received,5 Coins,Double tap to close');
  await player.doubleTap();
  await player.wait(5000);
  expect(player.heard()).toMatch(/^(Buildings.*)\nDone! Swipe to your main task for the reward\.\n\1$/);
});

test('by ear: the announcement of a finished task is repeated if a swipe cut it off', async () => {
  const player = await at(await Player.blind(), COLLECT, 9);
  player.servers.game.act('pat', ({ did }) => did('harvest', 102007, 1, 1008));
  while (!player.heard().includes('Done!')) await player.wait(50);
  await player.swipe('right');
  await player.wait(8000);
  expect(player.heard()).toContain('Done!');
});

test.each([
  ['School', [101], 'Main.Function.OpenUpgradeBtn', CAREER, 5],
  ['Role', undefined, 'RoleInfo.OpenUpgradeBtn', 1000055, 10],
] as const)('the screen that a task leads to shows the hand once: %s', async (key, args, button, task, level) => {
  const player = await at(await Player.sighted({ level }), task);
  await player.change(contribute);
  await press(player);
  const hand = () => player.node(button).child('Cursor')?.visible;
  await visit(player, key, args);
  expect(hand()).toBe(true);
  await player.wait(3000);
  expect(hand()).toBeUndefined();
  await visit(player, key, args);
  expect(hand()).toBeUndefined();
});

test('by ear: back on the main screen, beginners first hear how to reach their main task, or that it is done', async () => {
  const player = await at(await Player.blind(), COLLECT, 3);
  const comeHome = async () => {
    await visit(player, 'Friend');
    await player.swipe('down');
    return player.heard().split('\n').at(-1);
  };
  expect(await comeHome()).toMatch(/^Swipe left to your main task,Buildings/);
  await at(player, COLLECT, 10);
  expect(await comeHome()).toMatch(/^Done! Swipe left to your main task,Buildings/);
  // It is said only once.
  await player.wait(15_000);
  expect(player.heard()).toBe('');
  // Later tasks leave the way out, because the player knows it.
  await at(player, 1000047);
  expect(await comeHome()).toMatch(/^Buildings/);
});
