import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { portrait } from '../../core/uiPicture.ts';
import { colored, nameOf, soMany, spoken, text } from '../../core/words.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';

type Shown = Pick<RewardEntry, 'table'>;

/** The pictures of a thing, for the record of a list's cell; empty without one. */
export function artOf({ table }: Shown = {}): { Bg: string; Icon: string } {
  if (!table) return { Bg: '', Icon: '' };
  const { bg, icon } = game.ItemManager.getItemResByQuality(table);
  return { Bg: bg, Icon: icon };
}

/** The same for a box at this path: `fill(cell, { ...artIn('Item', thing), Name: name })`. */
export const artIn = (box: string, thing?: Shown): Record<string, string> => ({
  [`${box}.Bg`]: artOf(thing).Bg,
  [`${box}.Icon`]: artOf(thing).Icon,
});

/** The same with a frame in the colour of the quality. */
export const framedArtOf = (thing: Shown): { Bg: string; Icon: string; Frame: string } => ({
  ...artOf(thing),
  Frame: thing.table ? game.ItemManager.getItemResByQuality(thing.table).frame : '',
});

/** The whole number; hourglass sand is a time. */
export const exactCount = ({ id, count }: Pick<RewardEntry, 'id' | 'count'>): string =>
  game.Utilities.accelerateTime(id, count);

export const thingCell = (thing: RewardEntry) => ({ ...artOf(thing), Number: exactCount(thing), data: thing });

/** The amount as it is shown: large numbers are short, and hourglass sand is a time. */
export function countOf({ table, count }: Pick<RewardEntry, 'table' | 'count'>): string {
  const words = game.Utilities.accelerateTime(table?.id ?? 0, count);
  return words === String(count) ? game.StringUtil.formatNumber(count) : words;
}

/** The player's amount and the needed one, "owned/needed": green if it is enough, else red. */
export function owned({ count, havingCount = 0 }: RewardEntry): string {
  const words = game.StringUtil;
  return text(Show.outOf, colored(words.formatNumber(havingCount), havingCount >= count), words.formatNumber(count));
}

/** The spoken amounts: "2 of 8 Potatoes" if it isn't enough, else only the needed one. */
export const amountsOf = (price: readonly RewardEntry[]): string =>
  price
    .map(({ count, havingCount = 0, table }) =>
      havingCount < count ? spoken(Say.outOf, havingCount, soMany(count, table)) : soMany(count, table),
    )
    .join(',');

/** A needed thing with the player's amount, for a look at its details. */
export const asOwned = (thing: RewardEntry): RewardEntry => ({ ...thing, count: thing.havingCount ?? 0 });

/** The player's amounts of what is missing of a price: "you have only 659 Coins". A single thing has just been named. */
export function lackWords(price: readonly RewardEntry[]): string[] {
  const lacking = price.filter(({ count, havingCount = 0 }) => havingCount < count);
  if (!lacking.length) return [];
  const [single] = price.length === 1 ? price : [];
  const amounts = single ? (single.havingCount ?? 0) : game.ItemManager.getListTTSByItemList(lacking.map(asOwned));
  return [spoken(lacking.some(({ havingCount }) => havingCount) ? Say.youHaveOnly : Say.youHave, amounts)];
}

export type PriceCell = ReturnType<typeof artOf> & { Name: string; Number: string; data: RewardEntry };

/** A price as records for a list with cells of the part `price`. For the ear use `getListTTSByItemList`. */
export const priceCells = (price: ThingLists): PriceCell[] =>
  game.ItemManager.getListByArray(price).map((thing) => ({
    ...artOf(thing),
    Name: nameOf(thing.table),
    Number: owned(thing),
    data: asOwned(thing),
  }));

/** The money for this many sold items. */
export const saleOf = ({ table }: ItemRecord, count: number) => ({
  price: table.sellPriceCount * count,
  currency: game.JsonTool.getExcelData('CurrencyCfg', table.sellPriceId),
});

/** The ground behind a head. */
const GROUND = 90003;

/** A player's head, a row of "RoleHead", in a list of things. */
export const headArt = (id: number): { Bg: string; Icon: string } => ({
  Bg: game.JsonTool.getExcelData('ResourceItem', GROUND)?.url ?? '',
  Icon: portrait(game.JsonTool.getExcelData('RoleHead', id)?.imageId),
});

export const headWords = (id: number): string =>
  spoken(Say.portraitOf, nameOf(game.JsonTool.getExcelData('RoleHead', id)));
