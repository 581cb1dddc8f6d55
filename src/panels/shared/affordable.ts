import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry, ThingLists } from '../../managers/items/itemLists.ts';

const stillNeeded = (things: readonly ConsumeEntry[]): string =>
  spoken(10639, game.ItemManager.getListTTSByItemList(things));

/** Whether the player has enough to pay a price. If not, they are told what is missing. */
export function isAffordable(ctrl: PanelControl, price: ThingLists, said = stillNeeded): boolean {
  const things = game.ItemManager.checkConsumeItem(price);
  if (things.length) ctrl.refuse(text(10537, things.map(({ table }) => nameOf(table)).join(',')), said(things));
  return !things.length;
}
