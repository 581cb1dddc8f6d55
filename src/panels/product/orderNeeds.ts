import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { ITEM } from '../../rules/things.ts';

/** Items that are still missing for goods orders, cargo ships and bounty tasks. */
export type OrderNeeds = readonly [
  orders: ReadonlySet<number>,
  ships: ReadonlySet<number>,
  bounties: ReadonlySet<number>,
];

export const noNeeds: OrderNeeds = [new Set(), new Set(), new Set()];

const itemsOf = ({ costType, costId }: Pick<Tables['OrdersCfg'], 'costType' | 'costId'>): readonly number[] =>
  costId.filter((_, i) => costType[i] === ITEM);

const itemsOfOrder = (id: number): readonly number[] => {
  const row = game.JsonTool.findRow('OrdersCfg', id);
  return row ? itemsOf(row) : [];
};

/** Counts the open orders, the ships at the dock, and the bounty tasks that haven't begun. */
export function orderNeeds(): OrderNeeds {
  const { orders_list = [] } = game.OrderManager.getOrderDataOriginal();
  const { cargo_ship_list = [] } = game.OrderManager.getShipOrderDataOriginal();
  const { task_info_list } = game.OrderManager.getBountyTaskTotalData();
  const open = orders_list.filter(({ state }) => state === 0);
  const loading = cargo_ship_list.filter(({ start_time }) => start_time === 0);
  const waiting = task_info_list.filter(({ start_time }) => start_time === 0);
  return [
    new Set(open.flatMap(({ orders_id }) => itemsOfOrder(orders_id))),
    new Set(loading.flatMap((ship) => ship.orders_list.flatMap(({ orders_id }) => itemsOfOrder(orders_id)))),
    new Set(waiting.flatMap(({ cost_list }) => cost_list.flatMap(({ type, id }) => (type === ITEM ? [id] : [])))),
  ];
}
