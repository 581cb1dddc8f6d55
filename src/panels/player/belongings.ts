import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { ItemRecord } from '../../managers/items/ItemManager.ts';
import { SPEED_UP_ITEM } from '../../rules/speedUp.ts';
import { BACKPACK, WAREHOUSE } from '../../rules/warehouse.ts';

export type Inventory = typeof BACKPACK | typeof WAREHOUSE;

/** A tab of the backpack or the warehouse: a row of "TabType" with its name and sign. */
export interface Tab {
  readonly name: number;
  readonly picture: number;
  readonly type: number;
}

export const tabs: Readonly<Record<Inventory, readonly Tab[]>> = {
  [BACKPACK]: [
    { name: 10034, picture: 10295, type: 1111 },
    { name: 10035, picture: 10297, type: 2222 },
    { name: 10036, picture: 10298, type: 3333 },
  ],
  [WAREHOUSE]: [
    { name: 10050, picture: 10294, type: 5555 },
    { name: 10051, picture: 10295, type: 6666 },
    { name: 10052, picture: 10293, type: 7777 },
  ],
};

/** An amount of an item in one cell. */
export interface Stack {
  readonly item: ItemRecord;
  readonly count: number;
}

/** Speed-up items have a single stack, because they count seconds. */
export function stacksOf(item: ItemRecord): Stack[] {
  const { id, count, table } = item;
  const most = id === SPEED_UP_ITEM ? count : Math.min(table.maxCount || count, count);
  return Array.from({ length: Math.ceil(count / most) }, (_, i) => ({ item, count: Math.min(most, count - i * most) }));
}

export function stacksIn({ type }: Tab): Stack[] {
  const kinds = game.JsonTool.getExcelData('TabType', type)?.itemType ?? [];
  const items = kinds.flatMap((kind) => game.ItemManager.getItemList(kind));
  return items.sort((a, b) => a.table.order - b.table.order || a.id - b.id).flatMap(stacksOf);
}

/** The next expansion of the warehouse; undefined after the last one. */
export function nextExpansion(): Tables['WarehouseExpansion'] | undefined {
  return game.JsonTool.findRow('WarehouseExpansion', game.ItemManager.getWarehouseInfo().addTimes + 1);
}
