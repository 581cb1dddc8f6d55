import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { Heard } from '../../net/heard.ts';
import { type CurrencyInfo, type ItemInfo, S2CMsgDefine } from '../../net/proto.gen.ts';
import { MEDAL } from '../../rules/cards.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { ENERGY, ITEM } from '../../rules/things.ts';
import { total } from '../../rules/total.ts';
import { WAREHOUSE, warehouseSize } from '../../rules/warehouse.ts';
import * as drops from './dropLists.ts';
import { ItemType } from './ItemType.ts';
import * as art from './itemArt.ts';
import { checkConsumeItem, getListByArray, getListByRewardInfo, getRenameConsume, isStored } from './itemLists.ts';
import * as speech from './itemSpeech.ts';

export interface ItemRecord {
  readonly id: number;
  readonly type: ItemType;
  /** Above 0. */
  readonly count: number;
  readonly table: Tables['ItemCfg'];
}

export interface CurrencyRecord {
  readonly id: number;
  readonly count: number;
  readonly table: Tables['CurrencyCfg'];
}

/** Keeps the player's items. The server always sends totals, never differences. */
class Store {
  readonly #items = new Map<number, ItemRecord>();
  readonly #currencies = new Map<number, CurrencyRecord>();
  /** The expansions that were bought, and the places that the server has given besides. */
  #warehouse = { addTimes: 0, otherAdd: 0 };
  /** The counts in the last message about the backpack. A reset doesn't forget them. */
  #lastCounts: ReadonlyMap<number, number> = new Map();

  updateItems(record: { readonly item_list: readonly ItemInfo[]; readonly warehouse_item_list: readonly ItemInfo[] }) {
    const items = record.item_list.flatMap(itemRecord);
    if (items.length) {
      if (items.some(({ id, count }) => count > (this.#lastCounts.get(id) ?? 0)))
        game.RedPointManager.addRedPointInfo('usable', items);
      this.#lastCounts = new Map(items.map(({ id, count }) => [id, count]));
    }
    for (const item of [...items, ...record.warehouse_item_list.flatMap(itemRecord)])
      if (item.count > 0) this.#items.set(item.id, item);
      else {
        this.#items.delete(item.id);
        game.RedPointManager.forgetItem(item.id);
      }
  }

  updateWarehouseInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_RoleWarehouseInfo)
      this.#warehouse = { addTimes: record.addTimes, otherAdd: record.otherAdd };
    if (id === S2CMsgDefine.S2C_WarehouseAddNum) this.#warehouse = { ...this.#warehouse, addTimes: record.addTimes };
  }

  updateCurrencies(record: { readonly currency_list: readonly CurrencyInfo[] }): void {
    for (const { currency_id: id, currency_count: count } of record.currency_list) {
      const table = game.JsonTool.getExcelData('CurrencyCfg', id);
      if (table) this.#currencies.set(id, { id, count: Math.max(count, 0), table });
      else console.error(`无效货币ID: ${id}`);
    }
  }

  readonly getItem = (id: number) => this.#items.get(id);
  readonly getCurrencyCount = (id: number) => this.#currencies.get(id)?.count ?? 0;
  readonly getAllCurrencies = () => [...this.#currencies.values()];
  readonly getWarehouseInfo = () => this.#warehouse;
  readonly getItemList = (type: ItemType) => [...this.#items.values()].filter((item) => item.type === type);

  /** Category by category. */
  getAllItems(): ItemRecord[] {
    return [...this.#items.values()].filter(({ type }) => type in ItemType).sort((a, b) => a.type - b.type);
  }

  get amounts(): string {
    const all = [...this.#items.values(), ...this.#currencies.values()];
    // Energy comes back by itself.
    return `${all.flatMap(({ id, count }) => (id === ENERGY ? [] : `${id} ${count}`)).sort()}`;
  }

  getUsedWarehouseCount(): number {
    const stored = [...this.#items.values()].filter(({ type }) => isStored(type));
    return total(stored, ({ count }) => count);
  }

  getWarehouseMax(): number {
    const { addTimes, otherAdd } = this.#warehouse;
    const row = game.JsonTool.getExcelData('InventoryType', WAREHOUSE);
    const lent = game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.places);
    return row ? warehouseSize(row, game.JsonTool.getExcelData('WarehouseExpansion'), addTimes, otherAdd + lent) : 0;
  }

  readonly isWarehouseFull = () => this.getUsedWarehouseCount() >= this.getWarehouseMax();

  /** The items that train cards, with the player's amounts. */
  getCardUpgradeItem() {
    const table = game.JsonTool.getExcelData('ItemCfg', MEDAL);
    return { type: ITEM, id: MEDAL, count: this.getItem(MEDAL)?.count ?? 0, table };
  }

  clearAll(): void {
    this.#items.clear();
    this.#currencies.clear();
  }
}

/** An item that the data tables don't know is left out. */
function itemRecord({ item_id: id, item_count: count }: ItemInfo): readonly ItemRecord[] {
  const table = game.JsonTool.getExcelData('ItemCfg', id);
  return table ? [{ id, type: table.itemType, count, table }] : [];
}

const lists = { getListByArray, checkConsumeItem, getListByRewardInfo, getRenameConsume };

type ItemManager = Store & typeof lists & typeof speech & typeof art & typeof drops;
export const itemManager = (): ItemManager => Object.assign(new Store(), lists, speech, art, drops);
