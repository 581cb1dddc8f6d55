import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { goodsIn, isSoldOut, openShops, PEDLAR, TOKENS } from '../../rules/shops.ts';
import { faceOf, type Goods, limitText } from '../shared/goods.ts';

export type Shop = Tables['ShopCfg'];

/** Goods in a shop. */
export interface Offer {
  readonly goods: Goods;
  /** From 1. The pedlar may have the same goods twice. */
  readonly place: number;
  /** The purchases and their limit in words; empty without a limit. */
  readonly limit: string;
  readonly isSoldOut: boolean;
}

/** The shops with a tab. While a store reviews the app, the token shop has none. */
export const shopsWithTabs = (): Shop[] =>
  openShops(game.JsonTool.getExcelData('ShopCfg'), game.ServerTimeManager.serverTime).filter(
    ({ type }) => type !== TOKENS || !game.LoginManager.isReview,
  );

function boughtIn({ type }: Shop, goods: number): number {
  const { ShopManager: shops } = game;
  if (type === PEDLAR) return shops.getMysteriousGoodsInfo(goods)?.num ?? 0;
  if (type === TOKENS) return shops.getTongBaoGoodsInfo(goods)?.num ?? 0;
  return shops.getGoodsInfo(goods)?.num ?? 0;
}

function offerOf(shop: Shop, goods: Goods, place: number, isTaken = false): Offer {
  const bought = boughtIn(shop, goods.id);
  return { goods, place, limit: limitText(goods, bought), isSoldOut: isTaken || isSoldOut(goods, bought) };
}

export function offersIn(shop: Shop): Offer[] {
  if (shop.type === PEDLAR) return pedlarOffers(shop);
  const all = game.JsonTool.getExcelData('GoodsCfg');
  const there = goodsIn(all, shop.id, (goods) => boughtIn(shop, goods));
  return there.map((goods, i) => offerOf(shop, goods, i + 1));
}

function pedlarOffers(shop: Shop): Offer[] {
  const { goodsIdList, buyLog } = game.ShopManager.getMysteriousShopInfo();
  return goodsIdList.flatMap((id, i) => {
    const goods = game.JsonTool.getExcelData('GoodsCfg', id);
    return goods ? offerOf(shop, goods, i + 1, buyLog.includes(i + 1)) : [];
  });
}

export function contentsOf({ goods }: Offer): readonly RewardEntry[] {
  const table = faceOf(goods)?.table;
  if (!table || !('dropId' in table) || !table.dropId) return [];
  const { weightRewards, randomRewards, selectRewards } = game.ItemManager.getSeparatedRewardListByDropId(table.dropId);
  return [...weightRewards, ...randomRewards, ...selectRewards];
}
