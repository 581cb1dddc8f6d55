import { game, service } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { stage } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import { type GoodsMessage, type S2C_OpenMysteriousShop, S2CMsgDefine } from '../../net/proto.gen.ts';

export interface TongBaoShopInfo {
  /** How much the player has of the shop's own currency. */
  readonly score: number;
  readonly percent: number;
  readonly goodsList: readonly GoodsMessage[];
}

/** Notice of something new in the backpack. */
const BOUGHT_NOTICE = 25;

const emptyTongBao: TongBaoShopInfo = { score: 0, percent: 0, goodsList: [] };

/** Keeps what the player has bought in the shops, and knows which shops are open. */
export class ShopManager {
  /** How often each thing was bought, in the shop that was opened last. */
  goods: GoodsMessage[] = [];
  mysterious?: S2C_OpenMysteriousShop;
  isFirstBuyGift = false;
  #tongBao = emptyTongBao;

  constructor() {
    stage.on('RoleManager_OtherRole', this.clearAll, this);
  }

  updateCommonShopInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_OpenCommonShop) this.goods = record.goods_list;
    if (id === S2CMsgDefine.S2C_CommonShopBuy) this.#bought(record.gid);
  }

  updateActiveShopInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_OpenActiveShop) this.goods = record.goods_list;
    if (id === S2CMsgDefine.S2C_ActiveShopBuy) this.#bought(record.gid);
  }

  updateFriendShopInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_Friend_OpenShop || id === S2CMsgDefine.S2C_FriendShopBuy)
      this.goods = record.goods_list;
  }

  updateMysteriousShopInfo(...[record, id]: Heard): void {
    if (
      id === S2CMsgDefine.S2C_OpenMysteriousShop ||
      id === S2CMsgDefine.S2C_MysteriousShopBuy ||
      id === S2CMsgDefine.S2C_MysteriousShopRefresh
    )
      this.mysterious = record;
  }

  updateTongBaoShopInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_TongBaoShop_Open || id === S2CMsgDefine.S2C_TongBaoShop_Buy)
      this.#tongBao = { score: record.score, percent: record.percent, goodsList: record.goods_list };
  }

  updateIsFirstBuyGift(bought: boolean): void {
    this.isFirstBuyGift = bought;
  }

  /** How often something of the shop that was opened last was bought, while that counts. */
  getGoodsInfo(id: number): { readonly goodsId: number; readonly num: number } | null {
    const known = this.goods.find(({ goods_id }) => goods_id === id);
    return known ? { goodsId: id, num: known.num } : null;
  }

  getTongBaoShopInfo(): TongBaoShopInfo {
    return { ...this.#tongBao };
  }

  getCommonShopList(): Tables['ShopCfg'][] {
    return game.JsonTool.getExcelData('ShopCfg').filter((shop) => shop.type === 1);
  }

  getMysteriousShopList(): Tables['ShopCfg'][] {
    return game.JsonTool.getExcelData('ShopCfg').filter((shop) => shop.type === 2);
  }

  /** The shops that are open for a while, in the order in which they opened. */
  getActiveShopList(): Tables['ShopCfg'][] {
    const now = game.ServerTimeManager.serverTime / 1000;
    return game.JsonTool.getExcelData('ShopCfg')
      .filter((shop) => shop.st < now && now < shop.et)
      .sort((a, b) => a.st - b.st);
  }

  clearAll(): void {
    this.goods = [];
    this.mysterious = undefined;
    this.#tongBao = emptyTongBao;
  }

  #bought(goods_id: number): void {
    const num = (this.goods.find((goods) => goods.goods_id === goods_id)?.num ?? 0) + 1;
    this.goods = [...this.goods.filter((goods) => goods.goods_id !== goods_id), { goods_id, num }];
    game.RedPointManager.addRedPointInfo(BOUGHT_NOTICE, goods_id);
  }
}

declare module '../../core/game.ts' {
  interface Game {
    ShopManager: ShopManager;
  }
}
service('ShopManager', () => new ShopManager());
