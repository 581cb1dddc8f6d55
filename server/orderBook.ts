import type { Tables } from '../src/core/tables.gen.ts';
import { oneOf } from '../src/engine/random.ts';
import { priceOf } from '../src/rules/prices.ts';
import { ITEM, type Thing, things } from '../src/rules/things.ts';
import type { Counts } from './counts.ts';
import { maker } from './goods.ts';
import type { Role } from './role.ts';
import { rows } from './tables.ts';

// What orders at the board and loads of ships have in common.

type Order = Tables['OrdersCfg'];

/** Rows from this one on are loads of ships. */
export const SHIP_LOADS = 20_000;

/** Numbers an order so that no other on the server has the same. */
export const nextSeq = (role: Role): number => role.info.role_id * 1_000_000 + ++role.ordersMade;

/** What an order asks for first. */
export const asked = (order: Order): Thing => priceOf(order)[0] ?? { kind: ITEM, id: 0, count: 0 };

export const rewardOf = (order: Order): Thing[] => [
  ...things(order.resourceRewardType, order.resourceRewardId, order.resourceRewardCount),
  ...things(order.itemRewardType, order.itemRewardId, order.itemRewardCount),
];

/** The day's calls for help and helps, as several lists tell them. */
export const helpCounts = ({ helps }: Role) => ({
  seek_help_count: helps.asked,
  current_seek_help_count: 0,
  help_count: helps.given,
});

/** One of the orders that the player can fill with what is in the store and what the houses make. */
export function chooseOrder(
  role: Role,
  store: Counts,
  isMeant: (order: Order) => boolean,
  taken: readonly number[],
): Order | undefined {
  const canMake = maker(role, store);
  const canFill = (order: Order): boolean => canMake(asked(order).id, asked(order).count);
  const possible = rows('OrdersCfg').filter((order) => isMeant(order) && canFill(order));
  const others = possible.filter((order) => !taken.includes(asked(order).id));
  return oneOf(others.length ? others : possible);
}
