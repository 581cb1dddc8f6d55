import type { CurrencyInfo, ItemInfo } from '../../src/net/proto.gen.ts';
import { WAREHOUSE_TAB } from '../../src/rules/warehouse.ts';
import { find } from './tables.ts';

/** Amounts by id. */
export type Counts = Record<number, number>;

export const currencyList = (counts: Counts): CurrencyInfo[] =>
  Object.entries(counts).map(([id, count]) => ({ currency_id: Number(id), currency_count: count }));

/** Items in the lists of messages, which separate backpack and warehouse. */
export function itemLists(counts: Counts): { item_list: ItemInfo[]; warehouse_item_list: ItemInfo[] } {
  const items = Object.entries(counts).map(([id, count]) => ({ item_id: Number(id), item_count: count }));
  const stored = find('TabType', WAREHOUSE_TAB)?.itemType ?? [];
  const isStored = ({ item_id }: ItemInfo) => stored.includes(find('ItemCfg', item_id)?.itemType ?? 0);
  return { item_list: items.filter((item) => !isStored(item)), warehouse_item_list: items.filter(isStored) };
}
