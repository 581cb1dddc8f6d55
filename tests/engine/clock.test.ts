import { beforeEach, expect, test } from 'vitest';
import { clock, frames } from '../../src/engine/index.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

let time: TestTime;
let start: number;
let told: string[];
const tell = (what: string) => told.push(`${Math.round(clock.now - start)} ${what}`);

beforeEach(() => {
  time = newStage();
  start = clock.now;
  told = [];
});

test('the test clock passes eight hours in under a second, with every callback in order', async () => {
  let answered = 0;
  clock.every(180_000, async () => {
    const sent = clock.now;
    await new Promise<void>((resolve) => clock.after(40, resolve));
    if (clock.now - sent === 40) answered++;
  });
  let repeats = 0;
  frames.loop(30_000, 'panel', () => repeats++);
  frames.animate('figure', () => {});
  const before = performance.now();
  await time.advance(8 * 3_600_000 + 100);
  expect([answered, repeats]).toEqual([160, 960]);
  expect(performance.now() - before).toBeLessThan(1000);
});

test('platform timers and frame tasks run by the same clock', async () => {
  frames.once(100, 'a', tell, 'frame');
  clock.after(99, () => tell('timer'));
  clock.after(101, () => tell('later timer'));
  const stop = clock.every(40, () => tell('again'));
  clock.after(90, stop);
  await time.advance(200);
  expect(told).toEqual(['40 again', '80 again', '99 timer', '100 frame', '101 later timer']);
});

test('scheduling a function again for the same owner replaces its task, but not that of another owner', async () => {
  frames.once(100, 'a', tell, 'first');
  frames.once(200, 'a', tell, 'second');
  frames.once(300, 'b', tell, 'other');
  frames.clearAll('b');
  await time.advance(1001);
  expect(told).toEqual(['200 second']);
});

test('after a late frame a repeating task runs once, and keeps its rhythm', () => {
  let now = 0;
  clock.use({ now: () => now, after: () => () => {} });
  frames.reset();
  start = 0;
  frames.loop(100, 'a', () => tell('beat'));
  for (now of [90, 450, 499, 500]) frames.tick();
  expect(told).toEqual(['450 beat', '500 beat']);
});

test('setting the clock of the device back does not delay tasks', () => {
  let now = 1_000_000;
  clock.use({ now: () => now, after: () => () => {} });
  frames.reset();
  frames.once(100, 'a', () => told.push('done'));
  now += 50;
  frames.tick();
  now -= 500_000;
  frames.tick();
  now += 60;
  frames.tick();
  expect(told).toEqual(['done']);
});

test('in slow mode half the frames are drawn', async () => {
  let count = 0;
  frames.each('a', () => count++);
  await time.advance(1001);
  const normal = count;
  frames.slow = true;
  await time.advance(1001);
  expect([normal, count - normal]).toEqual([60, 30]);
});
