import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { text } from '../../core/words.ts';
import { ItemType } from '../../managers/items/ItemType.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { FRIENDS_SHOP, HEARTS } from '../../rules/friends.ts';
import { isSoldOut } from '../../rules/shops.ts';

/** What the friends' shop sells. */
export type Goods = Tables['GoodsCfg'];

const gifts: readonly ItemType[] = [ItemType.Gift_Package_1, ItemType.Gift_Package_2, ItemType.Gift_Package_3];

export const heartGoods = (): readonly Goods[] =>
  game.JsonTool.getExcelData('GoodsCfg')
    .filter(({ sid }) => sid === FRIENDS_SHOP)
    .sort((a, b) => a.id - b.id);

/** The hearts that the player has. */
export const hearts = () => ({
  table: game.JsonTool.getExcelData('CurrencyCfg', HEARTS),
  count: game.ItemManager.getCurrencyCount(HEARTS),
});

/** The one thing that such goods hold. */
export const thingIn = ({ rewardType: types, rewardId: ids, rewardNum: counts }: Goods): RewardEntry | undefined =>
  game.ItemManager.getListByArray({ types, ids, counts })[0];

export const costOf = (goods: Goods): RewardEntry | undefined => game.ItemManager.getListByArray(priceOf(goods))[0];

const boughtOf = ({ id }: Goods): number => game.ShopManager.getGoodsInfo(id)?.num ?? 0;

export const isGone = (goods: Goods): boolean => isSoldOut(goods, boughtOf(goods));

/** How often the goods were bought and can be; of several limits the longest tells. */
export function limitText(goods: Goods): string {
  const { dayLimit, weekLimit, monthLimit } = goods;
  const limits = [
    [10254, dayLimit],
    [10255, weekLimit],
    [10256, monthLimit],
  ] as const;
  const [words, limit] = limits.findLast(([, limit]) => limit !== -1) ?? [];
  return words ? text(words, boughtOf(goods), limit) : '';
}

const dropOf = (goods: Goods): number => {
  const { table } = thingIn(goods) ?? {};
  return table && 'dropId' in table ? table.dropId : 0;
};

/** A pack, whose contents can be looked at. */
export function isPack(goods: Goods): boolean {
  const { table } = thingIn(goods) ?? {};
  return !!table && 'itemType' in table && gifts.includes(table.itemType as ItemType);
}

export const contentsOf = (goods: Goods): readonly RewardEntry[] => game.ItemManager.getItemListByDropId(dropOf(goods));
