import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { entriesOf, rewardsOf } from '../../managers/items/prices.ts';
import { descriptionOf } from '../common/ItemDialog.ts';

/** Something that a shop sells. */
export type Goods = Tables['GoodsCfg'];

const gifts: readonly number[] = [ItemType.Gift_Package_1, ItemType.Gift_Package_2, ItemType.Gift_Package_3];

/** The first thing of some goods, which stands for all of them. */
export const faceOf = (goods: Goods): RewardEntry | undefined => rewardsOf(goods)[0];

export const costOf = (goods: Goods): RewardEntry | undefined => entriesOf(goods)[0];

export const amount = (thing?: RewardEntry): string => game.ItemManager.getListTTSByItemList(thing ? [thing] : []);

/** Whether the goods have contents to look at. */
export function isGift(goods: Goods): boolean {
  const { table } = faceOf(goods) ?? {};
  return !!table && 'itemType' in table && gifts.includes(table.itemType ?? 0);
}

/** Sells goods other than gifts. Their use comes last, so that players who know it needn't hear it. */
export function buyEntry(goods: Goods): FocusItem {
  const price = spoken(Say.buyItFor, amount(costOf(goods)));
  return { ...entry('BuyBtn', price, spoken(Say.confirmOrGoBack), descriptionOf(faceOf(goods))), price };
}

/** The purchases and their limit in words; empty without a limit. Of several limits the last one counts. */
export function limitText({ dayLimit, weekLimit, monthLimit }: Goods, bought: number): string {
  if (monthLimit !== -1) return text(Show.boughtThisMonth, bought, monthLimit);
  if (weekLimit !== -1) return text(Show.boughtThisWeek, bought, weekLimit);
  return dayLimit === -1 ? '' : text(Show.boughtToday, bought, dayLimit);
}
