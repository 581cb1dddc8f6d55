import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { errorText, inRow, nameOf, soMany, spoken, text } from '../../core/words.ts';
import { type ConsumeEntry, isStored, type ThingLists } from '../../managers/items/itemLists.ts';
import type { ConditionResult } from '../../managers/role/conditionTexts.ts';
import type { Conditions } from '../../rules/conditions.ts';
import { COINS, CURRENCY, GEMS } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';

export const stillNeeded = (things: readonly ConsumeEntry[]): string =>
  spoken(Say.stillNeed, game.ItemManager.getListTTSByItemList(things));

const notEnough = (things: readonly ConsumeEntry[]): string =>
  text(Show.notEnoughOf, inRow(things.map(({ table }) => nameOf(table))));

export const firstMissing = ([thing]: readonly ConsumeEntry[]): string =>
  text(Show.notEnoughOfThis, nameOf(thing?.table));

/** Tells that a reward has been collected. */
export const refuseTaken = (ctrl: PanelControl): void =>
  ctrl.refuse(text(Show.alreadyCollected), spoken(Say.collected));

/** Gems, and the tokens that are bought with them. */
const isPrecious = ({ types, ids }: ThingLists): boolean =>
  ids.some((id, i) => (types[i] === CURRENCY && id === GEMS) || TOKENS.includes(id));
const TOKENS = [107004, 107007];

/** Coins that are soon earned again: on a screen that has just come, and on one that the player knows. */
const SMALL = { atFirst: 500, later: 1000 };

/** In play by ear the price itself is enough; it needn't be the end of the entry. */
const isHeard = (coins: number): boolean =>
  game.AccessHandler.isAccessibility &&
  game.TTSManager.hasSaid(soMany(coins, game.JsonTool.getExcelData('CurrencyCfg', COINS)));

/**
 * A quick tap that was meant for the town, or for a button before, may land on a price in coins, and a quick double tap
 * on an entry of which only the name was heard.
 */
function isDear({ types, ids, counts }: ThingLists): boolean {
  const purse = game.ItemManager.getCurrencyCount(COINS);
  const small = game.Perception.isNew ? SMALL.atFirst : Math.max(SMALL.later, purse / 10);
  return ids.some((id, i) => {
    const count = counts[i] ?? 0;
    return types[i] === CURRENCY && id === COINS && count > small && !isHeard(count);
  });
}

/** Whether the player has enough for a price. If not, they are told. For questions that come before a payment. */
export function allowsPrice(ctrl: PanelControl, price: ThingLists, said = stillNeeded, shown = notEnough): boolean {
  const things = game.ItemManager.checkConsumeItem(price);
  if (things.length) ctrl.refuse(shown(things), said(things));
  return !things.length;
}

/** Whether the player can pay a price, and knows a high one. If not, they are told. All payments in gems pass here. */
export const allowsPayment = (ctrl: PanelControl, price: ThingLists, said = stillNeeded, shown = notEnough): boolean =>
  allowsPrice(ctrl, price, said, shown) && (!(isPrecious(price) || isDear(price)) || ctrl.isSureToPay());

/** Tells how many gems are missing, and asks whether to buy some. After a yes the server's answer leads on. */
export const offerGems = (ctrl: PanelControl, short: number): void =>
  ctrl.openOver('Dialog', [
    1,
    [text(Show.notEnoughGems), text(Show.getMoreGems, short)],
    () => game.SenderService.C2S_TongBaoShop_Open(),
  ]);

type Thing = Pick<RewardEntry, 'table'>;

const goesToWarehouse = ({ table }: Thing): boolean => !!table && 'itemType' in table && isStored(table.itemType ?? 0);

/** Whether the player has room for more of a thing. If not, they are told. */
export const allowsRoomFor = (ctrl: PanelControl, thing: Thing, said?: Say): boolean =>
  allowsRoomForAll(ctrl, [{ ...thing, count: 1 }], said);

type Counted = Thing & { readonly count: number };

/** Whether several things fit in. A warehouse that isn't full takes all of the next one. */
export function hasRoomFor(things: readonly Counted[]): boolean {
  const stored = things.filter(goesToWarehouse);
  const before = total(stored.slice(0, -1), ({ count }) => count);
  const { ItemManager } = game;
  return !stored.length || ItemManager.getUsedWarehouseCount() + before < ItemManager.getWarehouseMax();
}

/** The same, and if there is no room, the player is told. */
export function allowsRoomForAll(ctrl: PanelControl, things: readonly Counted[], said = Say.warehouseFull): boolean {
  const hasRoom = hasRoomFor(things);
  if (!hasRoom) ctrl.refuse(text(Show.warehouseFull), spoken(said));
  return hasRoom;
}

/** Whether no condition is missing. If one is, the player is told. */
export function allows(ctrl: PanelControl, unmet: ConditionResult | boolean | null): boolean {
  // A row that can't be unlocked at all has no words.
  if (unmet === true) ctrl.refuse('');
  else if (unmet) ctrl.refuse(unmet.text, unmet.tts);
  return !unmet;
}

/** Whether all conditions of a row are met. If not, the player is told the first missing one. */
export const allowsUse = (ctrl: PanelControl, row: Conditions | undefined): boolean =>
  allows(ctrl, game.RoleManager.checkCondition(row));

/** Whether a feature is open. If not, the player is told its conditions. */
export const allowsFeature = (ctrl: PanelControl, feature: number): boolean =>
  allowsUse(ctrl, game.JsonTool.getExcelData('FunctionOpen', feature));

/** The conditions of a row in words, met or not. */
export function demandsOf(row: Conditions, withProgress = false): readonly ConditionResult[] {
  const demands = game.RoleManager.getCondition(row, undefined, withProgress);
  return Array.isArray(demands) ? demands : [];
}

const GONE = 203;

/** Whether the order, load or bounty that the player saw still exists. If not, they are told. */
export function allowsOrder(ctrl: PanelControl, seqId: number): boolean {
  const isThere = game.OrderManager.isAsked(seqId);
  if (!isThere) ctrl.refuse(errorText(GONE));
  return isThere;
}
