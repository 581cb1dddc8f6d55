import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { clock } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { HOUR, type TestTime } from '../harness/time.ts';
import { Services } from './services.ts';

let time: TestTime;
let said: unknown[];
const say = (...words: unknown[]) => void said.push(...words);

beforeEach(async () => {
  ({ time } = await Services.start());
  said = [];
});

test('a countdown reports the time left at every step and at the end, and then its name is free again', async () => {
  const { TimerManager } = game;
  TimerManager.addCountdown('egg', 2500, say, () => TimerManager.addCountdown('egg', 1000, say, () => say('over')));
  await time.advance(2499);
  expect(said).toEqual([2500, [], 1500, [], 500, []]);
  await time.advance(1);
  expect(said.splice(0)).toEqual([2500, [], 1500, [], 500, [], 0, [], 1000, []]);
  await time.advance(60_000);
  expect(said).toEqual([0, [], 'over']);
  expect(TimerManager.hasTask('egg')).toBe(false);
});

const countDown = (ms: number) =>
  game.TimerManager.addCountdown(
    'egg',
    ms,
    (left) => say(left),
    () => say('over'),
  );

test('a countdown ends if its time ran out while the device was asleep', async () => {
  let ahead = 0;
  clock.use({ now: () => time.now() + ahead, after: (ms, run) => time.after(ms, run) });
  countDown(4000);
  await time.advance(1000);
  ahead = 5000;
  await time.advance(1000);
  expect(said).toEqual([4000, 3000, 0, 'over']);
});

test('a countdown ends in time even if the clock of the device is set back', async () => {
  let ahead = 0;
  clock.use({ now: () => time.now() + ahead, steady: () => time.now(), after: (ms, run) => time.after(ms, run) });
  countDown(4000);
  await time.advance(1000);
  ahead = -HOUR;
  await time.advance(4000);
  expect(said.slice(-2)).toEqual([0, 'over']);
});

test('a countdown without any time reports 0 twice before it completes', async () => {
  countDown(-5);
  expect(said).toEqual([0]);
  await time.advance(100);
  expect(said).toEqual([0, 0, 'over']);
});

test.each([
  ['timeout', 'a', () => game.TimerManager.addTimeout('a', 10, say, 'second'), []],
  ['countdown', 'a', () => game.TimerManager.addCountdown('a', 10, say), []],
  ['interval', 'a', () => game.TimerManager.addInterval('a', 10, say, 'second'), ['second']],
  [
    'interval that starts later',
    'LoadCtrl_LoadingTTS',
    () => game.TimerManager.addInterval('LoadCtrl_LoadingTTS', 10, say, 'second'),
    [],
  ],
])('a name in use refuses a second %s', async (_, name, add, atOnce) => {
  game.TimerManager.addTimeout(name, 1000, say, 'first');
  expectConsole(`Task ${name} already exists`);
  add();
  await time.advance(5000);
  expect(said).toEqual([...atOnce, 'first']);
});

test('a timeout keeps its name until its callback has returned or thrown', async () => {
  const { TimerManager } = game;
  TimerManager.addTimeout('a', 0, () => say(TimerManager.hasTask('a')));
  expect(said).toEqual([]);
  await time.advance(100);
  expect([...said, TimerManager.hasTask('a')]).toEqual([true, false]);
  TimerManager.addTimeout('a', 10, () => {
    throw new Error('a fault in a panel');
  });
  expect(() => TimerManager.removeTask('a', false)).toThrow('a fault in a panel');
  expect(TimerManager.hasTask('a')).toBe(false);
});

test.each([
  ['later', 3, [3, 2, 1]],
  ['in its first run', 1, [1]],
])('an interval that removes itself %s does not run again', async (_, left, heard) => {
  game.TimerManager.addInterval('a', 100, () => {
    say(left);
    if (--left === 0) game.TimerManager.removeTask('a');
  });
  await time.advance(1000);
  expect([said, game.TimerManager.hasTask('a')]).toEqual([heard, false]);
});

test('a task can remove itself and give its name to a new one', async () => {
  const { TimerManager } = game;
  const replace = (name: string) => {
    TimerManager.removeTask(name);
    TimerManager.addTimeout(name, 10, say, `new ${name}`);
  };
  TimerManager.addTimeout('a', 10, replace, 'a');
  TimerManager.addCountdown(
    'b',
    3000,
    (left) => {
      say(left);
      if (left < 3000) replace('b');
    },
    () => say('completed'),
  );
  await time.advance(10_000);
  expect(said).toEqual([3000, 'new a', 2000, 'new b']);
});

test('removing runs the callback only when asked to, and clearing never does', async () => {
  const { TimerManager } = game;
  for (const name of ['timeout', 'silent', 'cleared']) TimerManager.addTimeout(name, 10, say, name);
  TimerManager.addCountdown(
    'countdown',
    10,
    () => {},
    () => say('completed'),
  );
  TimerManager.removeTask('silent');
  TimerManager.removeTask('timeout', false);
  TimerManager.removeTask('countdown', false);
  TimerManager.removeTask('nothing', false);
  TimerManager.clearAll();
  await time.advance(1000);
  expect(said).toEqual(['timeout', 'completed']);
});

test('a paused timeout keeps its remaining time', async () => {
  const { TimerManager } = game;
  TimerManager.addTimeout('a', 1000, () => say(time.now() - start));
  const start = time.now();
  await time.advance(300);
  TimerManager.pauseTask('a');
  await time.advance(4000);
  TimerManager.pauseTask('a');
  TimerManager.resumeTask('a');
  await time.advance(200);
  TimerManager.resumeTask('a');
  await time.advance(1000);
  expect(said).toEqual([5000]);
});
