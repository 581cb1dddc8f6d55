import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type GoodsMessage, S2CMsgDefine } from '../../net/proto.gen.ts';
import { EXCHANGE, isInSeason, PEDLAR } from '../../rules/shops.ts';
import { rowOf } from '../items/itemLists.ts';
import { merged } from '../merged.ts';

/** Goods above this quality are rare. */
const COMMON_QUALITY = 4;

/** The purchases of some goods that count towards their limit. */
const countsOf = (list: readonly GoodsMessage[]) => list.map(({ goods_id, num }) => ({ goodsId: goods_id, num }));

export type ShopGoodsInfo = Readonly<ReturnType<typeof countsOf>[number]>;

/** The pedlar's offer. The same goods may lie there twice, so the places are numbered, from 1. */
const emptyMysterious = {
  goodsIdList: [] as readonly number[],
  /** How often the pedlar brought new goods today, for free and for gems. */
  freeNum: 0,
  diamondNum: 0,
  buyLog: [] as readonly number[],
};

/** The token shop. The score is the player's amount of its own currency. */
const emptyTongBao = { goodsList: [] as readonly ShopGoodsInfo[], score: 0, percent: 0 };

/** Keeps the player's purchases in the shops, and finds the open shops. */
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

  readonly getGoodsInfo = (goods: number) => this.#goods.find(({ goodsId }) => goodsId === goods) ?? null;
  readonly getTongBaoGoodsInfo = (goods: number) =>
    this.#tongBao.goodsList.find(({ goodsId }) => goodsId === goods) ?? null;
  /** Goods on offer count as bought once. The log tells which places are really sold. */
  readonly getMysteriousGoodsInfo = (goods: number) =>
    this.#mysterious.goodsIdList.includes(goods) ? { goodsId: goods, num: 1 } : null;
  readonly getMysteriousShopInfo = () => ({ ...this.#mysterious });
  readonly getTongBaoShopInfo = () => ({ ...this.#tongBao });
  readonly getIsFirstBuyGift = () => this.#isFirstBuyGift;

  checkHighQualityGoods(): boolean {
    return this.#unsold.some(
      ({ rewardType: [type = 0], rewardId: [id = 0] }) => (rowOf(type, id)?.quality ?? 0) > COMMON_QUALITY,
    );
  }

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

  readonly getCommonShopList = () => game.JsonTool.getExcelData('ShopCfg').filter(({ type }) => type === EXCHANGE);
  readonly getMysteriousShopList = () => game.JsonTool.getExcelData('ShopCfg').filter(({ type }) => type === PEDLAR);

  /** The shops that are open for a while, in the order in which they opened. */
  getActiveShopList(): Tables['ShopCfg'][] {
    const now = game.ServerTimeManager.serverTime;
    return game.JsonTool.getExcelData('ShopCfg')
      .filter((shop) => isInSeason(shop, now))
      .sort((a, b) => a.st - b.st);
  }

  /** The entry of the next role tells whether it has bought something before. */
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
