import { game } from '../../core/game.ts';
import { Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { canPay } from '../../managers/items/itemLists.ts';
import { priceOf, rewardsOf } from '../../managers/items/prices.ts';
import { canDeliver, type OrderSlot } from '../../managers/orders/OrderManager.ts';
import { SLOTS, slotLevel } from '../../rules/orders.ts';

export interface BoardPlace {
  /** From 0. */
  readonly index: number;
  /** Undefined while the place is locked. */
  readonly slot?: OrderSlot;
  /** The order with its customer. Undefined while the place waits for its next order. */
  readonly order?: { readonly row: Tables['OrdersCfg']; readonly person: Tables['OrderMainBodyCfg'] };
}

export function placesAtBoard(): BoardPlace[] {
  const slots = game.OrderManager.getOrderList();
  return Array.from({ length: SLOTS }, (_, index) => {
    const slot = slots.find((one) => one.index === index + 1);
    const { orderTable: row, OrderMainBodyCfgData: person } = slot ?? {};
    return { index, slot, order: row && person && { row, person } };
  });
}

/** Milliseconds until the next order comes to a place. */
export const nextOrderIn = ({ slot }: BoardPlace): number =>
  slot ? Math.max(slot.cdTime - game.ServerTimeManager.serverTime, 0) : 0;

export const hasGoods = ({ order }: BoardPlace): boolean => !!order && canPay(priceOf(order.row));

export const canHandOver = ({ slot, order }: BoardPlace): boolean => !!slot && !!order && canDeliver(slot);

/** The words for a place without an order. */
export const emptyTitle = (place: BoardPlace): string =>
  text(nextOrderIn(place) > 0 ? Show.nextOrderComing : Show.noOrderYet);

export const unlockLevel = ({ index }: BoardPlace): number =>
  slotLevel(game.JsonTool.getExcelData('RoleLevelCfg'), index + 1);

/** The task for the day's deliveries; undefined when all rewards were taken. */
export function dayTask() {
  const { task_id = 0, finish_count: done = 0 } = game.OrderManager.getDailyOrderData() ?? {};
  const row = game.JsonTool.findRow('OrdersEveryDayRewardCfg', task_id);
  return row && { done, needed: row.finishCount, isReached: done >= row.finishCount, reward: rewardsOf(row)[0] };
}
