import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { FRIENDS_SHOP, HEARTS } from '../../rules/friends.ts';
import { isSoldOut } from '../../rules/shops.ts';
import { faceOf, type Goods, limitText } from '../shared/goods.ts';

export const heartGoods = (): readonly Goods[] =>
  game.JsonTool.getExcelData('GoodsCfg')
    .filter(({ sid }) => sid === FRIENDS_SHOP)
    .sort((a, b) => a.id - b.id);

export const hearts = () => ({
  table: game.JsonTool.getExcelData('CurrencyCfg', HEARTS),
  count: game.ItemManager.getCurrencyCount(HEARTS),
});

const boughtOf = ({ id }: Goods): number => game.ShopManager.getGoodsInfo(id)?.num ?? 0;

export const isGone = (goods: Goods): boolean => isSoldOut(goods, boughtOf(goods));

export const heartLimit = (goods: Goods): string => limitText(goods, boughtOf(goods));

const dropOf = (goods: Goods): number => {
  const { table } = faceOf(goods) ?? {};
  return table && 'dropId' in table ? table.dropId : 0;
};

export const contentsOf = (goods: Goods): readonly RewardEntry[] => game.ItemManager.getItemListByDropId(dropOf(goods));
