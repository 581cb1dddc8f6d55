import type { RewardEntry } from '../../core/needs.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { CURRENCY, GEMS } from '../../rules/things.ts';

/** The purposes of the cost dialog. */
export enum Cost {
  Energy = 1,
  Items = 2,
  /** The items of an order or a task. */
  Order = 3,
  // Work to speed up:
  Building = 4,
  Production = 5,
  Ship = 6,
  Study = 7,
  Bounty = 8,
}

/**
 * What the question is about, and ends with: the work to speed up, or the raffle for which tickets are missing. Its
 * name, if it is one of several, and the time of its end in milliseconds; 0 or less: it never ends.
 */
export interface Work {
  readonly name?: string;
  readonly end: number;
}

/** The opening arguments: the price, its purpose, and what it is about, by its ids and in words. */
export type CostArgs = readonly [price: readonly RewardEntry[], kind: Cost, ids?: readonly number[], work?: Work];

export const inGems = (count: number): ThingLists => ({ types: [CURRENCY], ids: [GEMS], counts: [count] });
