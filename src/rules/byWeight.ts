import { total } from './total.ts';

/** Draws an entry by weight; undefined for an empty list. `random` gives numbers from 0 up to 1. */
export function drawByWeight<T>(lots: readonly T[], weights: readonly number[], random: () => number): T | undefined {
  let at = random() * total(weights, (weight) => weight);
  return lots.find((_, i) => {
    at -= weights[i] ?? 0;
    return at < 0;
  });
}
