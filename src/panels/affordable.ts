import { game } from '../core/game.ts';
import type { PanelControl } from '../core/PanelControl.ts';
import { nameOf, spoken, text } from '../core/words.ts';
import type { ThingLists } from '../managers/itemLists.ts';

/** Whether the player has enough to pay a price. If not, they are told what is missing. */
export function isAffordable(ctrl: PanelControl, price: ThingLists): boolean {
  const things = game.ItemManager.checkConsumeItem(price);
  if (!things.length) return true;
  const names = things.map(({ table }) => nameOf(table)).join(',');
  ctrl.refuse(text(10537, names), spoken(10639, game.ItemManager.getListTTSByItemList(things)));
  return false;
}
