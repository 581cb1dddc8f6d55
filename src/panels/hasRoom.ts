import { game } from '../core/game.ts';
import type { PanelControl } from '../core/PanelControl.ts';
import { spoken, text } from '../core/words.ts';

/** The tab with all categories of items that lie in the warehouse. */
const WAREHOUSE = 5555;

/** Whether the player has room for more of an item. If not, they are told. */
export function hasRoomFor(ctrl: PanelControl, item: number): boolean {
  const category = game.JsonTool.getExcelData('ItemCfg', item)?.itemType ?? 0;
  const isStored = game.JsonTool.getExcelData('TabType', WAREHOUSE)?.itemType.includes(category);
  if (!isStored || !game.ItemManager.isWarehouseFull()) return true;
  ctrl.refuse(text(10134), spoken(10125));
  return false;
}
