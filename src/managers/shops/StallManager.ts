import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import type { Heard } from '../../net/heard.ts';
import { type S2C_GetAllSaleShopInfo, S2CMsgDefine, type SaleShopGoodsInfo } from '../../net/proto.gen.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import * as rules from '../../rules/stall.ts';
import { COINS, GEMS } from '../../rules/things.ts';
import type { ItemRecord } from '../items/ItemManager.ts';

export interface Takings {
  readonly coin: number;
  readonly diamond: number;
}

/** Something that the player owns and can sell. */
export interface StallGoodsEntry extends ItemRecord {
  readonly stallTable: Tables['SaleShopCfg'];
  readonly shopType: number;
}

const HOUR = 3_600_000;

/** The categories in the order of their tabs, in "TabType". */
const CATEGORIES = 8888;

const nothing: Takings = { coin: 0, diamond: 0 };

/** A stack on a place of the stall. */
function recordOf({ index, item_info, put_goods_time, shop_type, hot_cfg_id }: SaleShopGoodsInfo) {
  const itemId = item_info?.item_id ?? 0;
  return {
    index,
    itemId,
    count: item_info?.item_count ?? 0,
    /** In milliseconds. */
    sellTime: put_goods_time * 1000,
    /** 1 the common stall, 2 the special one. */
    shopType: shop_type,
    /** The hot sale of the hour in which the goods were put there. */
    hotId: hot_cfg_id || rules.NO_HOT_SALE,
    table: game.StallManager.getGoodsTableData(shop_type, itemId),
  };
}

export type SaleGoodsInfo = Readonly<ReturnType<typeof recordOf>>;

/** Keeps the goods on the player's stall, and computes from the clock what they have earned. */
export class StallManager {
  #goods: readonly SaleGoodsInfo[] = [];
  #settled = nothing;
  #last = nothing;
  #curHotId = 0;
  #nextHotId = 0;
  #hotSince = 0;
  #tipsSince = 0;

  updateStallInfo(...[record, id]: Heard): void {
    if (record && id === S2CMsgDefine.S2C_GetAllSaleShopInfo) this.#take(record);
  }

  #take(stall: S2C_GetAllSaleShopInfo): void {
    const settled = stall.reward_info?.reward_currency ?? [];
    const of = (id: number) => settled.find(({ currency_id }) => currency_id === id)?.currency_count ?? 0;
    this.#goods = stall.shop_goods_list.map(recordOf);
    this.#settled = { coin: of(COINS), diamond: of(GEMS) };
    this.#curHotId = stall.current_hot_cfg_id || rules.NO_HOT_SALE;
    this.#nextHotId = stall.next_hot_cfg_id || rules.NO_HOT_SALE;
    this.#hotSince = stall.hot_update_time * 1000;
    this.#tipsSince = stall.gratuity_start_time * 1000;
  }

  // ---- what sells best ----

  get curHotId(): number {
    return this.#curHotId;
  }

  get nextHotId(): number {
    return this.#nextHotId;
  }

  /** Milliseconds until the next hot sale; below 0 until the server has sent one. */
  get hotUpdateTime(): number {
    return HOUR - (game.ServerTimeManager.serverTime - this.#hotSince);
  }

  // ---- the places ----

  getGoodsListByType(kind: number): SaleGoodsInfo[] {
    return this.#goods.filter(({ shopType }) => shopType === kind).sort((a, b) => a.index - b.index);
  }

  getGoodsInfo(kind: number, place: number): SaleGoodsInfo | undefined {
    return this.#goods.find(({ shopType, index }) => shopType === kind && index === place);
  }

  getRemainGoodsCountAndTime(goods?: SaleGoodsInfo): { readonly remainCount: number; readonly remainTime: number } {
    if (!goods?.table) return { remainCount: 0, remainTime: 0 };
    const unit = this.getSellingTime(goods.table);
    const elapsed = Math.max(0, game.ServerTimeManager.serverTime - goods.sellTime);
    return {
      remainCount: goods.count - rules.soldAfter(goods.count, unit, elapsed),
      remainTime: Math.max(0, goods.count * unit * 1000 - elapsed),
    };
  }

  /** Seconds until one piece is sold. */
  getSellingTime(table: Tables['SaleShopCfg']): number {
    return rules.sellingTime(table, game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.sale));
  }

  hasSaleGoods(): boolean {
    return this.getGoodsListByType(rules.COMMON).some(
      (goods) => this.getRemainGoodsCountAndTime(goods).remainCount > 0,
    );
  }

  // ---- what was earned ----

  getSingleGoodsProfit(goods: SaleGoodsInfo): Takings {
    const { table, count, itemId, hotId } = goods;
    if (!table) return nothing;
    const sold = count - this.getRemainGoodsCountAndTime(goods).remainCount;
    const category = game.JsonTool.getExcelData('ItemCfg', itemId)?.itemType;
    const paid = rules.takings(
      table,
      sold,
      rules.bonusOf(game.JsonTool.getExcelData('SaleShopHotCfg', hotId), category),
    );
    return { coin: table.rewardId === COINS ? paid : 0, diamond: table.rewardId === GEMS ? paid : 0 };
  }

  get hasTakings(): boolean {
    const { coin, diamond } = this.getAllGoodsProfit().current;
    return coin > 0 || diamond > 0;
  }

  /** Takings that wait, and the part that has come since the last question. All callers share that. */
  getAllGoodsProfit(): { readonly current: Takings; readonly delta: Takings } {
    const server = game.RoleManager.getServerId();
    if (!server) return { current: nothing, delta: nothing };
    const row = game.JsonTool.findRow('SaleShopGratuityCfg', server);
    const tips = rules.tips(row, this.#tipsSince, game.ServerTimeManager.serverTime);
    const current = this.#goods
      .map((goods) => this.getSingleGoodsProfit(goods))
      .reduce((sum, { coin, diamond }) => ({ coin: sum.coin + coin, diamond: sum.diamond + diamond }), {
        ...this.#settled,
        coin: this.#settled.coin + tips,
      });
    const delta = { coin: current.coin - this.#last.coin, diamond: current.diamond - this.#last.diamond };
    this.#last = current;
    return { current, delta };
  }

  // ---- what can be sold ----

  getGoodsTableByShopType(kind: number): Tables['SaleShopCfg'][] {
    return game.JsonTool.getExcelData('SaleShopCfg').filter(({ shopType }) => shopType === kind);
  }

  getGoodsTableData(kind: number, item: number): Tables['SaleShopCfg'] | undefined {
    return this.getGoodsTableByShopType(kind).find(({ itemId }) => itemId === item);
  }

  /** Goods that lie on the place already are left out. */
  getGoodsListByItemType(kind: number, place: number, category?: number): StallGoodsEntry[] {
    const there = this.getGoodsInfo(kind, place)?.itemId;
    const rows = new Map(this.getGoodsTableByShopType(kind).map((row) => [row.itemId, row]));
    return game.ItemManager.getAllItems().flatMap((item) => {
      const stallTable = rows.get(item.id);
      if (!stallTable || item.id === there || game.RoleManager.checkCondition(stallTable)) return [];
      return category === undefined || item.type === category ? { ...item, stallTable, shopType: kind } : [];
    });
  }

  /** The categories of the player's goods. */
  getStallTab(kind: number) {
    const sold = new Set(this.getGoodsTableByShopType(kind).map(({ itemId }) => itemId));
    const owned = new Set<number>(
      game.ItemManager.getAllItems()
        .filter(({ id }) => sold.has(id))
        .map(({ type }) => type),
    );
    const order = game.JsonTool.getExcelData('TabType', CATEGORIES)?.itemType ?? [];
    return order.filter((type) => owned.has(type)).map((type) => ({ type, ...wordsOf(type) }));
  }

  clearAll(): void {
    this.#goods = [];
    this.#settled = nothing;
    this.#last = nothing;
    this.#curHotId = 0;
    this.#nextHotId = 0;
    this.#hotSince = 0;
    this.#tipsSince = 0;
  }
}

export type StallTab = Readonly<ReturnType<StallManager['getStallTab']>[number]>;

function wordsOf(category: number) {
  const row = game.JsonTool.getExcelData('ItemTypeTranslate', category);
  return { name: row ? game.StringUtil.getString('TextItem', row.textId) : '', tts: row ? spoken(row.ttsId) : '' };
}
