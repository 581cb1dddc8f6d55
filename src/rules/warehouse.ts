import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

// Where items lie, in "InventoryType".
export const BACKPACK = 101;
export const WAREHOUSE = 102;

/** In "TabType", with all categories of items that lie in the warehouse. */
export const WAREHOUSE_TAB = 5555;

/** The places of the warehouse, after some expansions and with what a player was given besides. */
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
