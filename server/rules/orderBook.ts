import type { Tables } from '../../src/core/tables.gen.ts';
import { oneOf } from '../../src/engine/random.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { ITEM, type Thing, things } from '../../src/rules/things.ts';
import type { Counts } from '../turn/counts.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';
import { isWork, maker } from './goods.ts';

// The common part of orders at the board and loads of ships.

type Order = Tables['OrdersCfg'];

/** The first row of ships' loads. */
export const SHIP_LOADS = 20_000;

/** A number for an order that is unique on the server. */
export const nextSeq = (role: Role): number => role.info.role_id * 1_000_000 + ++role.ordersMade;

/** The first thing that an order asks for. */
export const asked = (order: Order): Thing => priceOf(order)[0] ?? { kind: ITEM, id: 0, count: 0 };

export const isForWork = (order: Order): boolean => isWork(asked(order).id);

export const rewardOf = (order: Order): Thing[] => [
  ...things(order.resourceRewardType, order.resourceRewardId, order.resourceRewardCount),
  ...things(order.itemRewardType, order.itemRewardId, order.itemRewardCount),
];

/** Today's requests for help and helps, for several messages. */
export const helpCounts = ({ helps }: Role) => ({
  seek_help_count: helps.asked,
  current_seek_help_count: 0,
  help_count: helps.given,
});

/** The orders that the player can fill from the store and with the buildings' products. */
export function fillable(role: Role, store: Counts, isMeant: (order: Order) => boolean): Order[] {
  const canMake = maker(role, store);
  return rows('OrdersCfg').filter((order) => isMeant(order) && canMake(asked(order).id, asked(order).count));
}

/**
 * A new order for goods that no open order asks for. It replaces `last` and differs from it. All numbers are ids of
 * "OrdersCfg"; 0 is none.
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
