import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { requestsADay, SLOTS, slotLevel } from '../../rules/orders.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';

/** A place at the order board. */
export interface Place {
  /** From 0. */
  readonly index: number;
  /** Undefined while the place is locked. */
  readonly slot?: OrderSlot;
  /** Undefined while the place waits for its next order. */
  readonly order?: Order;
}

/** An order with its customer. */
export interface Order {
  readonly row: Tables['OrdersCfg'];
  readonly person: Tables['OrderMainBodyCfg'];
}

export function placesAtBoard(): Place[] {
  const slots = game.OrderManager.getOrderList();
  return Array.from({ length: SLOTS }, (_, index) => {
    const slot = slots.find((one) => one.index === index + 1);
    const { orderTable: row, OrderMainBodyCfgData: person } = slot ?? {};
    return { index, slot, order: row && person && { row, person } };
  });
}

/** Milliseconds until the next order comes to a place. */
export const timeLeft = ({ slot }: Place): number =>
  slot ? Math.max(slot.cdTime - game.ServerTimeManager.serverTime, 0) : 0;

/** The goods of an order, with the player's amounts. */
export const wantedBy = (row: Tables['OrdersCfg']): readonly RewardEntry[] => entriesOf(row);
export const goodsOf = ({ row }: Order): readonly RewardEntry[] => wantedBy(row);

/** Whether the player has the first thing of an order. */
export function hasGoods(order: Order): boolean {
  const [first] = goodsOf(order);
  return !!first && (first.havingCount ?? 0) >= first.count;
}

export const coinsFor = ({ resourceRewardType, resourceRewardId, resourceRewardCount }: Tables['OrdersCfg']) =>
  getListByArray({ types: resourceRewardType, ids: resourceRewardId, counts: resourceRewardCount });

export const thingsFor = ({ itemRewardType, itemRewardId, itemRewardCount }: Tables['OrdersCfg']) =>
  getListByArray({ types: itemRewardType, ids: itemRewardId, counts: itemRewardCount });

/** The words for a place without an order. */
export const emptyTitle = (place: Place): string => text(timeLeft(place) > 0 ? 10509 : 10533);

export const unlockLevel = ({ index }: Place): number =>
  slotLevel(game.JsonTool.getExcelData('RoleLevelCfg'), index + 1);

export const getMaxHelpCount = (): number =>
  requestsADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.requests));
