import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

/** The part of the coins that a pancake brings, by the hearts that were lost with it. */
const shares = [1, 0.8];
const LEAST = 0.5;

export const pancakeCoins = (reward: number, lost: number): number => Math.ceil(reward * (shares[lost] ?? LEAST));

/** The most that a level of the tutorial pays. */
export const mostCoins = ({ rewardCount }: Pick<Tables['PannockLevel'], 'rewardCount'>): number =>
  total(rewardCount, (coins) => coins);

/** Grades of a pancake: 1 raw, 2 pale, 3 just right, 4 dark, 5 burnt. The marks and the time are seconds. */
export const gradeOf = (marks: readonly number[], seconds: number): number =>
  1 + marks.slice(0, 4).filter((mark) => seconds >= mark).length;

/** Seconds that the eggs may take, from the first one on. */
export const eggLimit = (count: number, slowness = 1): number => (slowness * Math.max(count, 1)) / 2;
