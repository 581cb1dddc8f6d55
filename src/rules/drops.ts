import type { Tables } from '../core/tables.gen.ts';
import { summed, type Thing, things } from './things.ts';
import { total } from './total.ts';

/** Draws an entry by weight; undefined for an empty list. `random` gives numbers from 0 up to 1. */
export function drawByWeight<T>(lots: readonly T[], weights: readonly number[], random: () => number): T | undefined {
  let at = random() * total(weights, (weight) => weight);
  return lots.find((_, i) => {
    at -= weights[i] ?? 0;
    return at < 0;
  });
}

/** Chances of the prizes that come without a draw are parts of this. */
const ALWAYS = 10_000;

/** The things that come out when a drop is opened this many times. `random` gives numbers from 0 up to 1. */
export const openDrop = (row: Tables['DropRewardCfg'], times: number, random: () => number): Thing[] =>
  summed(Array.from({ length: times }, () => openOnce(row, random)).flat());

function openOnce(row: Tables['DropRewardCfg'], random: () => number): Thing[] {
  const prizes = things(row.randomRewardType, row.randomRewardId, row.randomRewardCount);
  const lots = things(row.weightRewardType, row.weightRewardId, row.weightRewardCount);
  const won = prizes.filter((_, i) => random() * ALWAYS < (row.randomRewardProbability[i] ?? 0));
  const drawn = drawByWeight(lots, row.weightRewardProbability, random);
  return drawn ? [...won, drawn] : won;
}

/** The things that the player chose from a drop. Undefined unless the ids differ and are as many as the drop allows. */
export function chooseFromDrop(
  row: Tables['DropRewardCfg'],
  ids: readonly number[],
  times: number,
): Thing[] | undefined {
  const offer = things(row.selectRewardType, row.selectRewardId, row.selectRewardCount);
  const chosen = offer.filter(({ id }) => ids.includes(id));
  if (!chosen.length || chosen.length !== row.selectCount || ids.length !== row.selectCount) return;
  return chosen.map((thing) => ({ ...thing, count: thing.count * times }));
}
