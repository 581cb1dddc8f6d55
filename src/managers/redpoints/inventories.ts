import type { UnseenList } from './unseen.ts';

// Where items lie, in "InventoryType".
export const BACKPACK = 101;
export const WAREHOUSE = 102;

/** Where bought items wait until the player has looked at them. */
export const boughtList = (inventory?: number): UnseenList =>
  inventory === WAREHOUSE ? 'boughtForWarehouse' : 'boughtForBackpack';
