import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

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
