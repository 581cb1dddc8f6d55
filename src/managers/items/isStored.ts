import { game } from '../../core/game.ts';
import { WAREHOUSE_TAB } from '../../rules/warehouse.ts';

export const isStored = (category: number): boolean =>
  !!game.JsonTool.getExcelData('TabType', WAREHOUSE_TAB)?.itemType.includes(category);
