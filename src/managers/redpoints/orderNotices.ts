import { game } from '../../core/game.ts';
import { FEATURE } from '../../rules/features.ts';
import { isLoaded } from '../../rules/orders.ts';
import type { CargoShip, OrderSlot } from '../orders/orderRecords.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';

/** The day's rewards are taken one after the other. */
export function checkPersonalOrderRewardRedPoint(): boolean {
  if (!checkFunctionOpen(FEATURE.goodsOrders)) return false;
  const taken = game.OrderManager.getDayRewardRecord();
  const next = game.JsonTool.getExcelData('OrdersEveryDayRewardCfg').find(({ id }) => !taken.includes(id));
  const { allFinishCount } = game.OrderManager.getDayOrderRecord();
  return next !== undefined && allFinishCount !== undefined && allFinishCount >= next.finishCount;
}

const canFill = ({ state, orderTable }: OrderSlot): boolean =>
  !isLoaded(state) && orderTable !== undefined && isAffordable(orderTable);

/** At the dock, with a voyage left today. */
export const canSail = ({ startTime, shippingNum, unlockTable }: CargoShip): boolean =>
  startTime === 0 && shippingNum < unlockTable.shippingNum;

export function checkShipOrderDemandRedPoint([shipId, place]: readonly number[] = []): boolean {
  if (!checkFunctionOpen(FEATURE.ships)) return false;
  const ships = game.OrderManager.getCargoShipList();
  const orders = ships
    .filter((ship) => canSail(ship) && (shipId === undefined || ship.cargoShipId === shipId))
    .flatMap((s) => s.ordersList);
  return orders.some((order) => (place === undefined || order.index === place) && canFill(order));
}

/** A ship that is back with its reward has no time of departure. */
export const checkShipOrderRewardRedPoint = (id?: number): boolean =>
  checkFunctionOpen(FEATURE.ships) &&
  game.OrderManager.getCargoShipList().some(
    (ship) => (id === undefined || ship.cargoShipId === id) && ship.startTime < 0,
  );

export const checkNewOrderHelpRecordRedPoint = (order?: number): boolean =>
  checkFunctionOpen(FEATURE.orderHelp) && game.RedPointManager.unseen.has('helpedOrders', order);

export const isBountyOver = (): boolean =>
  checkFunctionOpen(FEATURE.bounties) && game.OrderManager.hasBountyOrderFinish();

export const canStartBounty = (): boolean =>
  checkFunctionOpen(FEATURE.bounties) && game.OrderManager.hasBountyOrderTimes();
