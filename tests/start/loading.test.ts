import { expect, test } from 'vitest';
import { complete } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { clock, type Node, stage } from '../../src/engine/index.ts';
import type { LoadProgress } from '../../src/managers/login/StagedLoading.ts';
import { expectConsole } from '../harness/console.ts';
import { useFiles } from '../harness/files.ts';
import { byEar, openTo, phone, playerAt } from './phone.ts';
import '../harness/exact.ts';

/** The filled share of the bar. */
function share(): number {
  const bar = stage.find('root.Scene2D.Canvas.LoadView.LoadPage.BarBg') as Node;
  return (bar.find('Bar.Mask') as Node).width / bar.width;
}

/** Lets the files of a kind arrive one after the other, each after a delay. */
function slow(kind: string, ms: number): void {
  let queue = Promise.resolve();
  useFiles((read) => async (url) => {
    if (!url.endsWith(kind)) return read(url);
    queue = queue.then(() => new Promise((resolve) => clock.after(ms, resolve)));
    await queue;
    return read(url);
  });
}

test.each([
  ['a new account waits for the two figures to choose from', undefined, 2],
  ['an account with a role waits for all figures', complete, 3],
])('%s; then the bar is full, and stays full', async (_, role, waited) => {
  slow('.skel', 2000);
  const told: LoadProgress[] = [];
  const player = playerAt(role);
  await player.open(byEar);
  stage.on('LoginManager_Load', (progress) => told.push(progress));
  await player.wait(waited * 2000 - 100);
  expect(share()).toBeLessThan(1);
  await player.wait(400);
  const full = told.findIndex(({ progress }) => progress === 1);
  expect(told[full]).toEqual({ progress: 1, curCount: waited, maxCount: waited, textId: 10557 });
  expect([full + 1, share()]).toEqual([game.LoginManager.maxLoadCount, 1]);
  await player.wait(5000);
  expect([told.at(-1)?.curCount, share()]).toEqual([3, 1]);
});

test('loading goes through its stages in order, and counts each file by itself', async () => {
  const told: LoadProgress[] = [];
  const player = playerAt();
  await player.open(byEar);
  stage.on('LoginManager_Load', (progress) => told.push(progress));
  await player.wait(4000);
  const stages = told.filter(({ curCount }) => curCount === 1).map(({ textId, maxCount }) => [textId, maxCount]);
  expect(stages.slice(0, 2)).toEqual([
    [10554, 103],
    [10555, 2],
  ]);
  expect(stages.map(([id]) => id)).toEqual([10554, 10555, 10556, 10558, 10557, 10557]);
  expect(told.map(({ progress }) => progress)).toEqual(told.map(({ progress }) => progress).toSorted((a, b) => a - b));
  // The prefabs have come in one file, long before: they hardly move the bar.
  expect(told.findLast(({ textId }) => textId === 10554)?.progress).toBeLessThan(0.1);
});

test('a player who confirms the notice early hears the progress every three seconds, then the server page', async () => {
  slow('.wav', 1500);
  const player = await openTo(playerAt());
  await player.doubleTap();
  expect(player.heard()).toBe('Loading');
  await player.wait(6000);
  const [first, second] = player.heard().split('\n');
  expect([first, second]).toEqual([expect.stringMatching(/^\d\d%$/), expect.stringMatching(/^\d\d%$/)]);
  expect(Number.parseInt(first as string, 10)).toBeLessThan(Number.parseInt(second as string, 10));
  await player.swipe('right');
  expect(player.heard()).toBe('');
  await player.wait(12_000);
  expect(player.heard()).toContain('Maple Street,Double tap to enter');
});

test.each([
  [2500, /^Notice,Welcome/, ''],
  [4900, /^$/, /^Notice,Welcome/],
  [8000, /^$/, /^Notice,Loading\.\.\.,Double tap to confirm$/],
])('a notice that arrives after %i ms is read out once, from its beginning', async (ms, first, later) => {
  const player = playerAt();
  const { answer } = player.devices;
  player.devices.answer = async (request) => {
    if (request.url.includes('/Notice/')) await new Promise<void>((resolve) => clock.after(ms, resolve));
    return answer(request);
  };
  await player.open(byEar);
  await player.wait(3500);
  expect(player.heard()).toMatch(first);
  await player.wait(2500);
  expect(player.heard()).toMatch(later);
});

test.each([
  ['nothing', 404, ''],
  ['its front page', 200, '<!doctype html>\n<title>Front page</title>'],
])('a missing notice is reported, even if the web server sends %s', async (_what, status, text) => {
  const player = playerAt();
  const { answer } = player.devices;
  player.devices.answer = async (request) =>
    request.url.includes('/Notice/') ? { status, text, headers: {} } : answer(request);
  await player.open(byEar);
  await player.wait(4000);
  expect(player.heard()).toMatch(/^Notice,The notice did not arrive/m);
});

test('a file that fails to load is reported, and loading goes on from there', async () => {
  expectConsole('Error during sound loading');
  expectConsole('RES_LOAD_FAILED:');
  let online = false;
  useFiles((read) => async (url) => {
    if (!online && url.endsWith('refuse.wav')) throw new Error('offline');
    return read(url);
  });
  const player = await openTo(playerAt());
  expect(player.texts()).toContain('Some parts of the game did not arrive. Check your network, then confirm to go on.');
  const { curLoadCount } = game.LoginManager;
  online = true;
  await player.doubleTap();
  expect(player.panel).toBe('Load');
  expect(player.heard()).toContain('Notice,Welcome');
  await player.wait(1000);
  expect([share(), game.LoginManager.getLoad()]).toEqual([1, true]);
  expect(game.LoginManager.curLoadCount).toBeGreaterThan(curLoadCount);
});

test.each([
  ['by sight the town shows with its pictures, not before', byEar.replace('istouch=1', 'istouch=0'), true],
  ['by ear the player does not wait for pictures', byEar, false],
])('%s', async (_, startUp, waits) => {
  slow('Atlas_main.webp', 20_000);
  const player = playerAt(complete);
  await player.open(startUp);
  await player.wait(4000);
  if (waits) await player.tap('Agreement.Bottom.ConfirmButton');
  else await player.doubleTap();
  await player.wait(300);
  if (waits) await player.tap('Main.StartBtn');
  else await player.doubleTap();
  await player.wait(1000);
  const seen = () => [player.panel, game.Main.canvas.visible, game.Main.loading.visible];
  expect(seen()).toEqual(['MainUI', !waits, waits]);
  await player.wait(20_000);
  expect(seen()).toEqual(['MainUI', true, false]);
});

test('a player who is logged out while the town still loads sees why', async () => {
  expectConsole('Received Error Message');
  expectConsole('Maximum reconnection attempts reached');
  slow('Atlas_main.webp', 20_000);
  const player = await openTo(playerAt(complete), phone);
  await player.tap('Agreement.Bottom.ConfirmButton');
  await player.wait(300);
  await player.tap('Main.StartBtn');
  await player.wait(1000);
  player.servers.game.say('S2C_ErrorResponse', { error_code: 6 });
  await player.wait(500);
  expect([player.panel, game.Main.canvas.visible, game.Main.loading.visible]).toEqual(['ErrorDialog', true, false]);
});
