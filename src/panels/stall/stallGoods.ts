import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { SaleGoodsInfo, StallGoodsEntry } from '../../managers/shops/StallManager.ts';
import { bonusOf, takings } from '../../rules/stall.ts';

/** The names of the market stall's places, shown and spoken. */
export const placeNames = [
  { shown: Show.firstSpot, heard: Say.firstSpot },
  { shown: Show.secondSpot, heard: Say.secondSpot },
  { shown: Show.thirdSpot, heard: Say.thirdSpot },
  { shown: Show.fourthSpot, heard: Say.fourthSpot },
] as const;

export interface StallGoods extends StallGoodsEntry {
  /** The factor of the hot sale in this hour. */
  readonly hot?: number;
  /** The amount that is for sale on the place now. */
  readonly upCount?: number;
  /** The place on which they already lie. */
  readonly index?: number;
}

export const hotRow = (id: number): Tables['SaleShopHotCfg'] | undefined => game.JsonTool.findRow('SaleShopHotCfg', id);

export const percentOf = (hot?: Tables['SaleShopHotCfg']): number =>
  hot ? Math.floor(100 * Number(hot.discount) - 100) : 0;

/** Whether a stack was put there during its hot sale. */
export const isHot = ({ hotId, itemId }: SaleGoodsInfo): boolean =>
  bonusOf(hotRow(hotId), game.JsonTool.getExcelData('ItemCfg', itemId)?.itemType) > 1;

export const priceOfOne = ({ stallTable, hot = 1 }: StallGoods): number => takings(stallTable, 1, hot);

export const timeOfOne = ({ stallTable }: StallGoods): string =>
  game.Utilities.formatCountdownTwoUnits(1000 * game.StallManager.getSellingTime(stallTable));

/** The goods that already lie on the place, if the player has more of them. */
function ownGoods(kind: number, place: number): StallGoods[] {
  const stack = game.StallManager.getGoodsInfo(kind, place);
  const table = stack && game.JsonTool.getExcelData('ItemCfg', stack.itemId);
  if (!stack?.table || !table) return [];
  const { remainCount } = game.StallManager.getRemainGoodsCountAndTime(stack);
  const owned = game.ItemManager.getItem(stack.itemId);
  if (!remainCount && !owned) return [];
  const item = owned ?? { id: table.id, type: table.itemType, count: 0, table };
  const own = { ...item, stallTable: stack.table, shopType: kind, index: place };
  return [remainCount ? { ...own, upCount: remainCount } : own];
}

/** All goods for a place: first those that lie there, then those in the hot sale. */
export function goodsFor(kind: number, place: number, category?: number): StallGoods[] {
  const { StallManager } = game;
  const hot = hotRow(StallManager.curHotId);
  const rank = ({ upCount, hot }: StallGoods) => (upCount ? 0 : hot ? 1 : 2);
  return [...ownGoods(kind, place), ...StallManager.getGoodsListByItemType(kind, place, category)]
    .map((goods) => (hot?.itemType === goods.type ? { ...goods, hot: Number(hot.discount) } : goods))
    .sort((a, b) => rank(a) - rank(b) || a.stallTable.order - b.stallTable.order);
}
