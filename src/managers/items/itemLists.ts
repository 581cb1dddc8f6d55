import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import { soMany } from '../../core/words.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { RENAME_CARD } from '../../rules/names.ts';
import { SHOP_TOKEN } from '../../rules/shops.ts';
import { CURRENCY, ENERGY, ITEM, SKILL, things } from '../../rules/things.ts';
import { getItemResByQuality, type ItemArt } from './itemArt.ts';

/** The row of a currency, an item or a sub-attribute. */
export type ThingRow = NonNullable<RewardEntry['table']>;

declare module '../../core/needs.ts' {
  interface RewardEntry {
    /** Currency, item or sub-attribute. Items of the server's rewards and of drops have their category instead. */
    readonly type: number;
    /** What the player has of it now. */
    readonly havingCount?: number;
    /** The chance in percent. */
    readonly prob?: number;
    readonly itemRes?: ItemArt;
    /** Tells apart the items of a reward. */
    readonly uid?: string;
  }
}

/** Prices, rewards and contents as the data rows give them: three lists of the same length. */
export interface ThingLists {
  /** Kinds of things. */
  readonly types: readonly number[];
  readonly ids: readonly number[];
  readonly counts: readonly number[];
}

/** A thing of which a price asks more than the player has. */
export interface ConsumeEntry {
  readonly type: number;
  readonly id: number;
  /** What the player has. */
  readonly count: number;
  readonly consumeCount: number;
  readonly table?: ThingRow;
}

/** What the player has of a currency or an item. */
export function ownedAmount(type: number, id: number): number {
  if (type === ITEM) return game.ItemManager.getItem(id)?.count ?? 0;
  if (id === ENERGY) return game.RoleManager.getEnergy();
  if (id === SHOP_TOKEN) return game.ShopManager.getTongBaoShopInfo().score;
  return game.ItemManager.getCurrencyCount(id);
}

/** The data row of a thing. */
export function rowOf(type: number, id: number): ThingRow | undefined {
  if (type === CURRENCY) return game.JsonTool.getExcelData('CurrencyCfg', id);
  if (type === ITEM) return game.JsonTool.getExcelData('ItemCfg', id);
  if (type === SKILL) return game.JsonTool.getExcelData('SubAttributeCfg', id);
}

/** What a data row lists as a reward, a price or a content. */
export const getListByArray = ({ types, ids, counts }: ThingLists): readonly RewardEntry[] =>
  things(types, ids, counts).flatMap(({ kind: type, id, count }) => {
    const table = rowOf(type, id);
    if (type === SKILL) return { type, id, count, table };
    return type === CURRENCY || type === ITEM ? { type, id, count, havingCount: ownedAmount(type, id), table } : [];
  });

/** Whether the player has enough of a thing. Of currencies and items there must be some, even where a price asks for 0. */
function hasEnough(type: number, id: number, needed: number): boolean {
  if (type !== CURRENCY && type !== ITEM) return true;
  const count = ownedAmount(type, id);
  return count > 0 && count >= needed;
}

/** Whether the player can pay a price: the quick question, where nobody wants to know what is lacking. */
export const canPay = ({ types, ids, counts }: ThingLists): boolean =>
  types.every((type, i) => hasEnough(type, ids[i] ?? 0, counts[i] ?? 0));

/** What the player lacks to pay a price; an empty list when it can be paid. */
export const checkConsumeItem = ({ types, ids, counts }: ThingLists): readonly ConsumeEntry[] =>
  things(types, ids, counts)
    .filter(({ kind, id, count }) => !hasEnough(kind, id, count))
    .map(({ kind: type, id, count: consumeCount }) => ({
      type,
      id,
      count: ownedAmount(type, id),
      consumeCount,
      table: rowOf(type, id),
    }));

const withArt = (entry: RewardEntry): RewardEntry =>
  entry.table ? { ...entry, itemRes: getItemResByQuality(entry.table) } : entry;

/** What the server gives: currencies, then items, then sub-attributes. */
export function getListByRewardInfo(reward: RewardInfo): readonly RewardEntry[] {
  const currencies = reward.reward_currency.map(({ currency_id: id, currency_count: count }) => ({
    type: CURRENCY,
    id,
    count,
    table: rowOf(CURRENCY, id),
  }));
  const items = reward.reward_item.map(({ item_id: id, item_count: count }) => {
    const table = game.JsonTool.getExcelData('ItemCfg', id);
    const type = table?.itemType ?? ITEM;
    return { type, id, count, table, uid: `${type}_${id}` };
  });
  const skills = reward.reward_sub_attributes.map(({ sub_attributes_id: id, sub_attributes_count: count }) => ({
    type: SKILL,
    id,
    count,
    table: rowOf(SKILL, id),
  }));
  return [...currencies, ...items, ...skills].map(withArt);
}

/** What one change of the name costs. */
export function getRenameConsume(): ConsumeEntry & { readonly url: string; readonly needTTS: string } {
  const table = game.JsonTool.getExcelData('ItemCfg', RENAME_CARD);
  return {
    type: ITEM,
    id: RENAME_CARD,
    count: ownedAmount(ITEM, RENAME_CARD),
    consumeCount: 1,
    url: itemPicture(table?.icon),
    table,
    needTTS: soMany(1, table),
  };
}
