import type { Tables } from '../core/tables.gen.ts';
import { exact } from './percents.ts';
import { total } from './total.ts';

type Pool = Tables['ActivityLotteryCfg'];

/** Draws that one tap can make. */
export const DRAWS = [1, 10];

const isOpen = ({ startTime, endTime }: Pool, now: number): boolean =>
  !endTime || (startTime * 1000 < now && now < endTime * 1000);

/** The pools from which one can draw, in the order of their tabs. */
export const openPools = (pools: readonly Pool[], now: number): Pool[] =>
  pools.filter((pool) => isOpen(pool, now)).sort((a, b) => a.order - b.order);

/** Whether an item is a ticket that no pool takes now. */
export function isIdleTicket(pools: readonly Pool[], id: number, now: number): boolean {
  const taking = pools.filter(({ costId }) => costId.includes(id));
  return taking.length > 0 && !openPools(taking, now).length;
}

/** The first prize comes within this many draws. `count` are those made since it came last. */
export const drawsToFirst = ({ pityThreshold }: Pool, count: number): number => pityThreshold + 1 - count;

/** The chance that a single draw brings the first prize by luck; with the promised ones it is as frequent as shown. */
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
