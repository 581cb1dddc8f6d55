import type { Tables } from '../src/core/tables.gen.ts';
import { oneOf } from '../src/engine/random.ts';
import { priceOf } from '../src/rules/prices.ts';
import { ITEM, type Thing, things } from '../src/rules/things.ts';
import type { Counts } from './counts.ts';
import { maker } from './goods.ts';
import type { Role } from './role.ts';
import { row, rows } from './tables.ts';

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

/** The orders that the player can fill with what is in the store and what the houses make. */
export function fillable(role: Role, store: Counts, isMeant: (order: Order) => boolean): Order[] {
  const canMake = maker(role, store);
  return rows('OrdersCfg').filter((order) => isMeant(order) && canMake(asked(order).id, asked(order).count));
}

/**
 * One of them, for goods that none of the open orders asks for. It takes the place of the last one, if there is one, and
 * is as different from it as can be. All are ids of "OrdersCfg"; 0 is none.
 */
export function oneNew(orders: readonly Order[], open: readonly number[], last = 0): Order | undefined {
  const goodsOf = (id: number): number => (id ? asked(row('OrdersCfg', id)).id : 0);
  const taken = [...open, last].map(goodsOf);
  const choices = [
    orders.filter((order) => !taken.includes(asked(order).id)),
    orders.filter((order) => asked(order).id !== goodsOf(last)),
    orders.filter(({ id }) => id !== last),
    orders,
  ];
  return oneOf(choices.find(({ length }) => length) ?? []);
}
