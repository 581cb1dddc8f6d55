import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { colored, nameOf, soMany, spoken, text } from '../../core/words.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { artOf } from './artOf.ts';

/** How much the player has of what is needed, "owned/needed": green when it is enough, else red. */
export function owned({ count, havingCount = 0 }: RewardEntry): string {
  const words = game.StringUtil;
  return text(20053, colored(words.formatNumber(havingCount), havingCount >= count), words.formatNumber(count));
}

/** The same for the ear: "2 of 8 Potatoes" where it isn't enough, else what is needed alone. */
export const amountsOf = (price: readonly RewardEntry[]): string =>
  price
    .map(({ count, havingCount = 0, table }) =>
      havingCount < count ? spoken(78011, havingCount, soMany(count, table)) : soMany(count, table),
    )
    .join(',');

/** Something that is needed, as it is looked at: with how much the player has of it. */
export const asOwned = (thing: RewardEntry): RewardEntry => ({ ...thing, count: thing.havingCount ?? 0 });

/** Words after a price: how much the player has of each thing that is lacking. */
export function lackWords(price: readonly RewardEntry[]): string[] {
  const lacking = price.filter(({ count, havingCount = 0 }) => havingCount < count);
  return lacking.length ? [spoken(11780, game.ItemManager.getListTTSByItemList(lacking.map(asOwned)))] : [];
}

export type PriceCell = ReturnType<typeof artOf> & { Name: string; Number: string; data: RewardEntry };

/** A price as records of a list whose cells are those of `price` in the prefabs. What is said: `getListTTSByItemList`. */
export const priceCells = (price: ThingLists): PriceCell[] =>
  game.ItemManager.getListByArray(price).map((thing) => ({
    ...artOf(thing),
    Name: nameOf(thing.table),
    Number: owned(thing),
    data: asOwned(thing),
  }));

/** What the buyer pays for so many of an item. */
export const saleOf = ({ table }: ItemRecord, count: number) => ({
  price: table.sellPriceCount * count,
  currency: game.JsonTool.getExcelData('CurrencyCfg', table.sellPriceId),
});
