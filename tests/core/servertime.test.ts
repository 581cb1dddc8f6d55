import { beforeEach, expect, test } from 'vitest';
import { game } from '../../src/core/game.ts';
import { clock } from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import type { TestTime } from '../harness/time.ts';
import { Services } from './services.ts';

/** Seconds on the server's clock. */
const S = 1_800_000_000;
let time: TestTime;
const answer = (stime: number | string) => game.ServerTimeManager.updateTimeStamp({ stime });
const now = () => game.ServerTimeManager.serverTime;

beforeEach(async () => {
  ({ time } = await Services.start());
});

test('the clock of the device is used until the first reply, and again after a reset', async () => {
  answer(0);
  expect(now()).toBe(time.now());
  answer(String(S));
  await time.advance(1234);
  expect(now()).toBe(S * 1000 + 1234);
  game.ServerTimeManager.clearAll();
  expect(now()).toBe(time.now());
  answer(S - 500);
  expect(now()).toBe((S - 500) * 1000);
});

test.each([
  [1, 0.2 * 1000],
  [2, 0.3 * 2000],
  [3, 0.4 * 3000],
  [-3, 0.4 * -3000],
  [0, 0],
])('a drift of %i s between two replies is corrected in part', async (drift, part) => {
  answer(S);
  await time.advance(180_000);
  answer(S + 180 + drift);
  const base = (S + 180 + drift) * 1000;
  expect(now()).toBe(base + part);
  await time.advance(10_000);
  expect(now()).toBeCloseTo(base + 10_000 + 2 * part + (0.0001 * part ** 2) / 10_000, 3);
});

test('setting back the clock of the device has no effect, even before the next reply', async () => {
  answer(S);
  clock.use({ now: () => time.now() - 3_600_000, steady: () => time.now(), after: (ms, run) => time.after(ms, run) });
  await time.advance(5000);
  expect(now()).toBe(S * 1000 + 5000);
});

test.each([3600, -3600, 60])(
  'setting the clock of the device by %i s has no effect after the next reply',
  async (by) => {
    answer(S);
    await time.advance(100_000);
    answer(S + 101);
    clock.use({ now: () => time.now() + by * 1000, after: (ms, run) => time.after(ms, run) });
    await time.advance(80_000);
    answer(S + 181);
    expect(now()).toBe((S + 181) * 1000);
    await time.advance(10_000);
    expect(now()).toBe((S + 191) * 1000);
  },
);

test('a server time that goes back is ignored', () => {
  answer(S);
  expectConsole('Server time rollback detected:');
  answer(S - 1);
  expect(now()).toBe(S * 1000);
});
