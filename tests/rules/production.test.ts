import { expect, test } from 'vitest';
import type { Tables } from '../../src/core/tables.gen.ts';
import { extraYield, harvest, makingTime, savedTime } from '../../src/rules/production.ts';

const product = { time: 100, itemNum: 10 } as Tables['ProductsCostCfg'];

test.each([
  [0, 100, 0],
  [0.1, 90, 10],
  [0.2, 80, 20],
  // Computers count seven percent of a hundred as a little more than seven.
  [0.07, 93, 7],
])('staff with a speed-up of %d make a product of 100 seconds in %d', (speed, time, saved) => {
  expect([makingTime(product, speed), savedTime(product, speed)]).toEqual([time, saved]);
});

test('the extra yield is counted in tenths, and a fraction is the chance of one more piece', () => {
  expect(extraYield(product, 0.05, 0.1)).toBe(1.5);
  expect(extraYield(product, 0.29, 0)).toBe(2.9);
  expect([0.49, 0.51].map((luck) => harvest(product, 1.5, () => luck))).toEqual([11, 12]);
  expect(harvest(product, 2, () => 0.999)).toBe(12);
});
