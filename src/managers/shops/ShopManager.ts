import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type GoodsMessage, S2CMsgDefine } from '../../net/proto.gen.ts';
import { EXCHANGE, isInSeason, PEDLAR } from '../../rules/shops.ts';
import { rowOf } from '../items/itemLists.ts';
import { merged } from '../merged.ts';

/** How often the player has bought something while that counts. */
export interface ShopGoodsInfo {
  readonly goodsId: number;
  readonly num: number;
}

/** What the pedlar offers. One thing may lie there twice, so places count, from 1. */
export interface MysteriousShopInfo {
  readonly goodsIdList: readonly number[];
  /** How often he brought new goods today, for nothing and for gems. */
  readonly freeNum: number;
  readonly diamondNum: number;
  /** The places that are sold. */
  readonly buyLog: readonly number[];
}

export interface TongBaoShopInfo {
  readonly goodsList: readonly ShopGoodsInfo[];
  /** How much the player has of the shop's own currency. */
  readonly score: number;
  readonly percent: number;
}

/** Things up to this quality are nothing special. */
const COMMON_QUALITY = 4;

const emptyMysterious: MysteriousShopInfo = { goodsIdList: [], freeNum: 0, diamondNum: 0, buyLog: [] };
const emptyTongBao: TongBaoShopInfo = { goodsList: [], score: 0, percent: 0 };

const countsOf = (list: readonly GoodsMessage[]): ShopGoodsInfo[] =>
  list.map(({ goods_id, num }) => ({ goodsId: goods_id, num }));

/** Keeps what the player has bought in the shops, and knows which shops are open. */
export class ShopManager {
  /** The goods of the shop that was opened last, also of a friend's. */
  #goods: ShopGoodsInfo[] = [];
  #mysterious = emptyMysterious;
  #tongBao = emptyTongBao;
  #isFirstBuyGift = false;

  constructor() {
    stage.on('RoleManager_OtherRole', this.clearAll, this);
  }

  updateCommonShopInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_OpenCommonShop) this.#goods = countsOf(record.goods_list);
    if (id === S2CMsgDefine.S2C_CommonShopBuy) this.#bought(record.gid);
  }

  updateActiveShopInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_OpenActiveShop) this.#goods = countsOf(record.goods_list);
    if (id === S2CMsgDefine.S2C_ActiveShopBuy) this.#bought(record.gid);
  }

  updateFriendShopInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_Friend_OpenShop || id === S2CMsgDefine.S2C_FriendShopBuy)
      this.#goods = countsOf(record.goods_list);
  }

  updateMysteriousShopInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (
      id === S2CMsgDefine.S2C_OpenMysteriousShop ||
      id === S2CMsgDefine.S2C_MysteriousShopBuy ||
      id === S2CMsgDefine.S2C_MysteriousShopRefresh
    ) {
      const { goods_id_list: goodsIdList, freeNum, diamondNum, buylog: buyLog } = record;
      this.#mysterious = { goodsIdList, freeNum, diamondNum, buyLog };
    }
  }

  updateTongBaoShopInfo(...[record, id]: Heard): void {
    if (!record) return;
    if (id === S2CMsgDefine.S2C_TongBaoShop_Open || id === S2CMsgDefine.S2C_TongBaoShop_Buy)
      this.#tongBao = { goodsList: countsOf(record.goods_list), score: record.score, percent: record.percent };
  }

  updateIsFirstBuyGift(bought: boolean): void {
    this.#isFirstBuyGift = bought;
  }

  // ---- what was bought ----

  getGoodsInfo(goods: number): ShopGoodsInfo | null {
    return this.#goods.find(({ goodsId }) => goodsId === goods) ?? null;
  }

  /** What is on offer counts as bought once; which places are really sold is told by the log. */
  getMysteriousGoodsInfo(goods: number): ShopGoodsInfo | null {
    return this.#mysterious.goodsIdList.includes(goods) ? { goodsId: goods, num: 1 } : null;
  }

  getTongBaoGoodsInfo(goods: number): ShopGoodsInfo | null {
    return this.#tongBao.goodsList.find(({ goodsId }) => goodsId === goods) ?? null;
  }

  getMysteriousShopInfo(): MysteriousShopInfo {
    return { ...this.#mysterious };
  }

  getTongBaoShopInfo(): TongBaoShopInfo {
    return { ...this.#tongBao };
  }

  getIsFirstBuyGift(): boolean {
    return this.#isFirstBuyGift;
  }

  /** Whether the pedlar still has something rare. */
  checkHighQualityGoods(): boolean {
    return this.#unsold.some(
      ({ rewardType: [type = 0], rewardId: [id = 0] }) => (rowOf(type, id)?.quality ?? 0) > COMMON_QUALITY,
    );
  }

  /** Whether he still has a bargain. */
  checkDiscountGoods(): boolean {
    return this.#unsold.some(({ mystonsaletextId }) => mystonsaletextId > 0);
  }

  get #unsold(): Tables['GoodsCfg'][] {
    const { goodsIdList, buyLog } = this.#mysterious;
    return goodsIdList
      .filter((_, i) => !buyLog.includes(i + 1))
      .flatMap((id) => game.JsonTool.getExcelData('GoodsCfg', id) ?? []);
  }

  // ---- shops ----

  getCommonShopList(): Tables['ShopCfg'][] {
    return game.JsonTool.getExcelData('ShopCfg').filter(({ type }) => type === EXCHANGE);
  }

  getMysteriousShopList(): Tables['ShopCfg'][] {
    return game.JsonTool.getExcelData('ShopCfg').filter(({ type }) => type === PEDLAR);
  }

  /** The shops that are open for a while, in the order in which they opened. */
  getActiveShopList(): Tables['ShopCfg'][] {
    const now = game.ServerTimeManager.serverTime;
    return game.JsonTool.getExcelData('ShopCfg')
      .filter((shop) => isInSeason(shop, now))
      .sort((a, b) => a.st - b.st);
  }

  /** Whether the first purchase was made is told with the next role. */
  clearAll(): void {
    this.#goods = [];
    this.#mysterious = emptyMysterious;
    this.#tongBao = emptyTongBao;
  }

  #bought(goodsId: number): void {
    const num = (this.getGoodsInfo(goodsId)?.num ?? 0) + 1;
    this.#goods = merged(this.#goods, [{ goodsId, num }], (goods) => goods.goodsId);
    game.RedPointManager.addRedPointInfo('bought', goodsId);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    ShopManager: ShopManager;
  }
}
service('ShopManager', () => new ShopManager());
