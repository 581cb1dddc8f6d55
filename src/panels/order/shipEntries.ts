import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { nameOf } from '../../core/words.ts';
import type { CargoShip, OrderSlot } from '../../managers/orders/OrderManager.ts';
import { isLoaded } from '../../rules/orders.ts';
import { type Timer, timeLeft } from '../../rules/speedUp.ts';

/** States of a ship that the player doesn't have. */
export enum Lock {
  Owned = 0,
  ForSale = 1,
  /** Its conditions aren't met yet. */
  Later = 2,
}

/** A place at the dock, with a ship or without. */
export interface ShipEntry {
  readonly cargoShipId: number;
  readonly isLock: Lock;
  readonly unlockTable: Tables['OrdersUnlockCfg'];
  readonly ship?: CargoShip;
}

export function shipsAtDock(): ShipEntry[] {
  const owned = game.OrderManager.getCargoShipList();
  return game.JsonTool.getExcelData('OrdersUnlockCfg').map((unlockTable) => {
    const { id: cargoShipId, costId } = unlockTable;
    const ship = owned.find((one) => one.cargoShipId === cargoShipId);
    const isLock = ship ? Lock.Owned : costId.length ? Lock.ForSale : Lock.Later;
    return { cargoShipId, isLock, unlockTable, ship };
  });
}

/** A ship has the name of its customer. */
export const shipName = ({ ship }: ShipEntry): string => nameOf(ship?.ordersList[0]?.OrderMainBodyCfgData);

export const isBack = ({ ship }: ShipEntry): boolean => !!ship && ship.startTime < 0;
export const isSailing = ({ ship }: ShipEntry): boolean => !!ship && ship.startTime > 0;

export const voyagesLeft = ({ ship, unlockTable }: ShipEntry): number =>
  unlockTable.shippingNum - (ship?.shippingNum ?? 0);

/** The ship is at the dock and can be loaded. */
export const isLoading = (entry: ShipEntry): boolean => entry.ship?.startTime === 0 && voyagesLeft(entry) > 0;

export const openLoads = ({ ship }: ShipEntry): readonly OrderSlot[] =>
  (ship?.ordersList ?? []).filter(({ state }) => !isLoaded(state));

/** The length of the voyage, in milliseconds. */
export const voyageOf = ({ ship, unlockTable }: ShipEntry): Timer => ({
  total: unlockTable.refreshTime * 1000,
  start: ship?.startTime ?? 0,
  skipped: ship?.speedUpTime ?? 0,
});

export const voyageTimeLeft = (entry: ShipEntry): number =>
  Math.max(timeLeft(voyageOf(entry), game.ServerTimeManager.serverTime), 0);
