import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import type { ConsumeEntry, ThingLists } from '../../managers/items/itemLists.ts';
import { CURRENCY, GEMS } from '../../rules/things.ts';

/** The sound of a question whose yes takes gems. */
export const GEM_QUESTION = 10192;

export const stillNeeded = (things: readonly ConsumeEntry[]): string =>
  spoken(10639, game.ItemManager.getListTTSByItemList(things));

const notEnough = (things: readonly ConsumeEntry[]): string =>
  text(10537, things.map(({ table }) => nameOf(table)).join(','));

export const firstMissing = ([thing]: readonly ConsumeEntry[]): string => text(10648, nameOf(thing?.table));

/** Gems, and the tokens that are bought with them. */
const isPrecious = ({ types, ids }: ThingLists): boolean =>
  ids.some((id, i) => (types[i] === CURRENCY && id === GEMS) || TOKENS.includes(id));
const TOKENS = [107004, 107007];

/** Whether the player has enough for a price. If not, they are told. For questions that come before a payment. */
export function allowsPrice(ctrl: PanelControl, price: ThingLists, said = stillNeeded, shown = notEnough): boolean {
  const things = game.ItemManager.checkConsumeItem(price);
  if (things.length) ctrl.refuse(shown(things), said(things));
  return !things.length;
}

/** Whether the player can pay a price, and knows it. If not, they are told. All payments in gems pass here. */
export const allowsPayment = (ctrl: PanelControl, price: ThingLists, said = stillNeeded, shown = notEnough): boolean =>
  allowsPrice(ctrl, price, said, shown) && (!isPrecious(price) || ctrl.isSureToPay());
