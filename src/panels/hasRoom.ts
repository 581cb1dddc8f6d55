import { game } from '../core/game.ts';
import type { PanelControl } from '../core/PanelControl.ts';
import { spoken, text } from '../core/words.ts';
import { isStored } from '../managers/isStored.ts';

/** Whether the player has room for more of an item. If not, they are told. */
export function hasRoomFor(ctrl: PanelControl, item: number): boolean {
  const category = game.JsonTool.getExcelData('ItemCfg', item)?.itemType ?? 0;
  if (!isStored(category) || !game.ItemManager.isWarehouseFull()) return true;
  ctrl.refuse(text(10134), spoken(10125));
  return false;
}
