import { game } from '../../core/game.ts';
import type { OrderSlot } from '../orders/OrderManager.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';

/** The features in "FunctionOpen". */
const SHIPS = 2;
const ORDER_HELP = 11;
const GOODS_ORDERS = 13;

/** Orders that nobody needs to fill: a friend has, or the player. */
const done = [2, 3];

/** The day's rewards are taken one after the other. */
export function checkPersonalOrderRewardRedPoint(): boolean {
  if (!checkFunctionOpen(GOODS_ORDERS)) return false;
  const taken = game.OrderManager.getDayRewardRecord();
  const next = game.JsonTool.getExcelData('OrdersEveryDayRewardCfg').find(({ id }) => !taken.includes(id));
  const { allFinishCount } = game.OrderManager.getDayOrderRecord();
  return next !== undefined && allFinishCount !== undefined && allFinishCount >= next.finishCount;
}

const canFill = ({ orderTable }: OrderSlot): boolean => orderTable !== undefined && isAffordable(orderTable);

/** With a place aboard, an order that is done no longer counts. */
export function checkShipOrderDemandRedPoint([shipId, place]: readonly number[] = []): boolean {
  if (!checkFunctionOpen(SHIPS)) return false;
  const ships = game.OrderManager.getCargoShipList();
  const orders = ships
    .filter((ship) => shipId === undefined || ship.cargoShipId === shipId)
    .flatMap((s) => s.ordersList);
  if (place === undefined) return orders.some(canFill);
  return orders.some((order) => order.index === place && !done.includes(order.state) && canFill(order));
}

/** A ship that is back with its reward has no time of departure. */
export const checkShipOrderRewardRedPoint = (id?: number): boolean =>
  checkFunctionOpen(SHIPS) &&
  game.OrderManager.getCargoShipList().some(
    (ship) => (id === undefined || ship.cargoShipId === id) && ship.startTime < 0,
  );

export const checkNewOrderHelpRecordRedPoint = (order?: number): boolean =>
  checkFunctionOpen(ORDER_HELP) && game.RedPointManager.unseen.has('helpedOrders', order);
