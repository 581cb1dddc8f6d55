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

/** What is sped up: its name, if several could be meant, and when it is over by itself, in milliseconds. */
export interface Work {
  readonly name?: string;
  readonly end: number;
}

/** How the cost dialog is opened: the price, what it is for, and what is sped up, by its ids and in words. */
export type CostArgs = readonly [price: readonly RewardEntry[], kind: Cost, ids?: readonly number[], work?: Work];

export const inGems = (count: number): ThingLists => ({ types: [CURRENCY], ids: [GEMS], counts: [count] });
