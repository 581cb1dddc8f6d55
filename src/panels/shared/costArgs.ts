import type { RewardEntry } from '../../core/needs.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { CURRENCY, GEMS } from '../../rules/things.ts';

/** What the cost dialog is for. */
export enum Cost {
  Energy = 1,
  Items = 2,
  /** The items of an order or a task. */
  Order = 3,
  // To speed something up:
  Building = 4,
  Production = 5,
  Ship = 6,
  Study = 7,
  Bounty = 8,
}

/** How the cost dialog is opened: the price, what it is for, and the ids of what is sped up. */
export type CostArgs = readonly [price: readonly RewardEntry[], kind: Cost, ids?: readonly number[]];

export const inGems = (count: number): ThingLists => ({ types: [CURRENCY], ids: [GEMS], counts: [count] });
