import { total } from './total.ts';

/** Draws one of a list by weight; nothing when all of them weigh nothing. `random` gives numbers from 0 up to 1. */
export function drawByWeight<T>(lots: readonly T[], weightOf: (lot: T) => number, random: () => number): T | undefined {
  let at = random() * total(lots, weightOf);
  return lots.find((lot) => {
    at -= weightOf(lot);
    return at < 0;
  });
}
