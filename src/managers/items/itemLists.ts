import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { itemPicture } from '../../core/uiPicture.ts';
import { soMany } from '../../core/words.ts';
import type { RewardInfo } from '../../net/proto.gen.ts';
import { RENAME_CARD } from '../../rules/names.ts';
import { SHOP_TOKEN } from '../../rules/shops.ts';
import { CURRENCY, ENERGY, ITEM, SKILL, things } from '../../rules/things.ts';
import { WAREHOUSE_TAB } from '../../rules/warehouse.ts';
import { getItemResByQuality, type ItemArt } from './itemArt.ts';

/** The row of a currency, an item or a sub-attribute. */
export type ThingRow = NonNullable<RewardEntry['table']>;

declare module '../../core/needs.ts' {
  interface RewardEntry {
    /** Currency, item or sub-attribute. Items of the server's rewards and of drops have their category instead. */
    readonly type: number;
    readonly havingCount?: number;
    /** The chance in percent. */
    readonly prob?: number;
    readonly itemRes?: ItemArt;
    /** Each item of a reward has its own. */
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

/** A thing of which the player has less than a price asks for. */
export interface ConsumeEntry {
  readonly type: number;
  readonly id: number;
  /** The player's amount. */
  readonly count: number;
  readonly consumeCount: number;
  readonly table?: ThingRow;
}

/** Whether things of this category lie in the warehouse. */
export const isStored = (category: number): boolean =>
  !!game.JsonTool.getExcelData('TabType', WAREHOUSE_TAB)?.itemType.includes(category);

export function ownedAmount(type: number, id: number): number {
  if (type === ITEM) return game.ItemManager.getItem(id)?.count ?? 0;
  if (id === ENERGY) return game.RoleManager.getEnergy();
  if (id === SHOP_TOKEN) return game.ShopManager.getTongBaoShopInfo().score;
  return game.ItemManager.getCurrencyCount(id);
}

export function rowOf(type: number, id: number): ThingRow | undefined {
  if (type === CURRENCY) return game.JsonTool.getExcelData('CurrencyCfg', id);
  if (type === ITEM) return game.JsonTool.getExcelData('ItemCfg', id);
  if (type === SKILL) return game.JsonTool.getExcelData('SubAttributeCfg', id);
}

/** Lists the reward, price or content of a data row. */
export const getListByArray = ({ types, ids, counts }: ThingLists): readonly RewardEntry[] =>
  things(types, ids, counts).flatMap(({ kind: type, id, count }) => {
    const table = rowOf(type, id);
    if (type === SKILL) return { type, id, count, table };
    return type === CURRENCY || type === ITEM ? { type, id, count, havingCount: ownedAmount(type, id), table } : [];
  });

/** Prices may ask for 0 pieces of a currency or item; even then the player needs one. */
function hasEnough(type: number, id: number, needed: number): boolean {
  if (type !== CURRENCY && type !== ITEM) return true;
  const count = ownedAmount(type, id);
  return count > 0 && count >= needed;
}

/** Answers quickly whether a price can be paid. `checkConsumeItem` also tells what is missing. */
export const canPay = ({ types, ids, counts }: ThingLists): boolean =>
  types.every((type, i) => hasEnough(type, ids[i] ?? 0, counts[i] ?? 0));

/** The things that the player lacks to pay a price; empty when it can be paid. */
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

/** Lists a reward of the server: currencies, then items, then sub-attributes. */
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
