import type { Tables } from '../core/tables.gen.ts';
import { exact } from './percents.ts';
import { total } from './total.ts';

type Pool = Tables['ActivityLotteryCfg'];

/** How many draws can be made at once. */
export const DRAWS = [1, 10];

/** Whether one can draw from a pool at a time, in milliseconds. */
const isOpen = ({ startTime, endTime }: Pool, now: number): boolean =>
  !endTime || (startTime * 1000 < now && now < endTime * 1000);

/** The pools from which one can draw, in the order of their tabs. */
export const openPools = (pools: readonly Pool[], now: number): Pool[] =>
  pools.filter((pool) => isOpen(pool, now)).sort((a, b) => a.order - b.order);

/** Within how many draws the first prize comes. `count` are those made since it came last. */
export const drawsToFirst = ({ pityThreshold }: Pool, count: number): number => pityThreshold + 1 - count;

/**
 * The chance that a single draw brings the first prize by luck. Together with those that come because they were promised
 * it is as frequent as is shown.
 */
export function luckOf({ libraryWeight, pityThreshold }: Pool): number {
  const shown = (libraryWeight[0] ?? 0) / total(libraryWeight, (each) => each);
  let [low, high] = [0, shown];
  for (let i = 0; i < 30; i++) {
    const luck = (low + high) / 2;
    const isTooMuch = luck / (1 - (1 - luck) ** (pityThreshold + 1)) > shown;
    if (isTooMuch) high = luck;
    else low = luck;
  }
  return low;
}

/** The chance of a prize in percent, with two decimals. */
export const chanceOf = (weight: number, { libraryWeight }: Pool): number =>
  Math.round(exact((10_000 * weight) / total(libraryWeight, (each) => each))) / 100;
