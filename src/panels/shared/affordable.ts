import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry, ThingLists } from '../../managers/items/itemLists.ts';

export const stillNeeded = (things: readonly ConsumeEntry[]): string =>
  spoken(10639, game.ItemManager.getListTTSByItemList(things));

const notEnough = (things: readonly ConsumeEntry[]): string =>
  text(10537, things.map(({ table }) => nameOf(table)).join(','));

/** Shows only what is missing first. */
export const firstMissing = ([thing]: readonly ConsumeEntry[]): string => text(10648, nameOf(thing?.table));

/** Whether the player has enough to pay a price. If not, they are told what is missing. */
export function isAffordable(ctrl: PanelControl, price: ThingLists, said = stillNeeded, shown = notEnough): boolean {
  const things = game.ItemManager.checkConsumeItem(price);
  if (things.length) ctrl.refuse(shown(things), said(things));
  return !things.length;
}
