import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

// The places for items, in "InventoryType".
export const BACKPACK = 101;
export const WAREHOUSE = 102;

/** The row of "TabType" that lists all categories of the warehouse. */
export const WAREHOUSE_TAB = 5555;

/** The warehouse's places, with its expansions and those that the player was given. */
export const warehouseSize = (
  { packageMax }: Tables['InventoryType'],
  expansions: readonly Tables['WarehouseExpansion'][],
  bought: number,
  extra: number,
): number =>
  packageMax +
  total(
    expansions.filter(({ id }) => id <= bought),
    ({ addNum }) => addNum,
  ) +
  extra;
