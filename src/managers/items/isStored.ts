import { game } from '../../core/game.ts';
import { WAREHOUSE_TAB } from '../../rules/warehouse.ts';

/** Whether items of a category lie in the warehouse; all others lie in the backpack. */
export const isStored = (category: number): boolean =>
  !!game.JsonTool.getExcelData('TabType', WAREHOUSE_TAB)?.itemType.includes(category);
