import { game } from '../../core/game.ts';
import { FEATURE } from '../../rules/features.ts';
import { isLoaded } from '../../rules/orders.ts';
import { WAREHOUSE } from '../../rules/warehouse.ts';
import type { CargoShip, OrderSlot } from '../orders/OrderManager.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';
import { boughtList } from './announced.ts';
import type { UnseenList } from './unseen.ts';

const isNewShop = (list: UnseenList, id?: number): boolean =>
  checkFunctionOpen(FEATURE.shops) && game.RedPointManager.unseen.has(list, id);

export const checkCommonShopRedPoint = (id?: number): boolean => isNewShop('firstOpenCommonShop', id);
/** A shop that has closed since is no news. */
export const checkTimeLimitShopRedPoint = (id?: number): boolean =>
  game.ShopManager.getActiveShopList().some(
    (shop) => (id === undefined || shop.id === id) && isNewShop('firstOpenTimeLimitShop', shop.id),
  );
export const checkMysteriousShopRedPoint = (id?: number): boolean => isNewShop('firstOpenMysteriousShop', id);

export const checkRechargeRedPoint = (): boolean => game.RedPointManager.unseen.firstOpenRecharge;

/** The place of items: the backpack or the warehouse, then a tab, then an item. Tab and item may be left out. */
type Where = readonly (number | undefined)[];

function hasNew(list: UnseenList, [, tab, item]: Where): boolean {
  const { unseen } = game.RedPointManager;
  if (tab === undefined) return unseen.has(list, item);
  const types = game.JsonTool.findRow('TabType', tab)?.itemType ?? [];
  return unseen.ids(list).some((id) => types.includes(game.JsonTool.findRow('ItemCfg', id)?.itemType ?? 0));
}

export const checkBuyItemRedPoint = (where: Where = []): boolean => hasNew(boughtList(where[0]), where);

/** Items in the warehouse can't be used. */
export const checkUseItemRedPoint = (where: Where = []): boolean =>
  where[0] !== WAREHOUSE && hasNew('usableItems', where);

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
const canSail = ({ cargoShipId, startTime, shippingNum }: CargoShip): boolean =>
  startTime === 0 && shippingNum < (game.JsonTool.findRow('OrdersUnlockCfg', cargoShipId)?.shippingNum ?? 0);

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
