import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, nameOf, rowEntry, spoken } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { FRIENDS_SHOP, HEARTS } from '../../rules/friends.ts';
import { isSoldOut } from '../../rules/shops.ts';
import { descriptionOf } from '../common/ItemDialog.ts';
import { amount, buyEntry, costOf, faceOf, type Goods, isGift, limitText } from '../shared/goods.ts';
import { artIn, artOf } from '../shared/thing.ts';

const heartGoods = (): readonly Goods[] =>
  game.JsonTool.getExcelData('GoodsCfg')
    .filter(({ sid }) => sid === FRIENDS_SHOP)
    .sort((a, b) => a.id - b.id);

export const hearts = () => ({
  table: game.JsonTool.getExcelData('CurrencyCfg', HEARTS),
  count: game.ItemManager.getCurrencyCount(HEARTS),
});

const boughtOf = ({ id }: Goods): number => game.ShopManager.getGoodsInfo(id)?.num ?? 0;

export const isGone = (goods: Goods): boolean => isSoldOut(goods, boughtOf(goods));

const heartLimit = (goods: Goods): string => limitText(goods, boughtOf(goods));

const dropOf = (goods: Goods): number => {
  const { table } = faceOf(goods) ?? {};
  return table && 'dropId' in table ? table.dropId : 0;
};

const contentsOf = (goods: Goods): readonly RewardEntry[] => game.ItemManager.getItemListByDropId(dropOf(goods));

const purse = (): string => {
  const { table, count } = hearts();
  return spoken(Say.labelled, nameOf(table), count);
};

export class FriendShopMethod extends PanelMethod {
  static initShop(root: RootOf<'Friend'>): void {
    const { table, count } = hearts();
    fill(root.find('Main.FriendShop'), {
      'BottomBox.Image': artOf({ table }).Icon,
      'BottomBox.Number': game.StringUtil.formatNumber(count),
      List_4: heartGoods().map(FriendShopMethod.#cell),
    });
  }

  static #cell(goods: Goods): object {
    const thing = faceOf(goods);
    const cost = costOf(goods);
    return {
      Bg: artOf(thing).Bg,
      Item: artOf(thing).Icon,
      Name: nameOf(thing?.table),
      Number: String(thing?.count ?? ''),
      Price: String(cost?.count ?? ''),
      Image: artOf(cost).Icon,
      Limit: heartLimit(goods),
      SellOut: { visible: isGone(goods) },
      Cover: { visible: isGone(goods) },
      data: goods,
    };
  }

  /** The dark layer lies behind the panel, or between the panel and its box. */
  static switchLayer(root: RootOf<'Friend'>, isOverPanel: boolean): void {
    fill(root, { Bg: { zOrder: isOverPanel ? 1 : 0 } });
  }

  static hideBoxes(root: RootOf<'Friend'>): void {
    fill(root, { Buy: { visible: false }, Gift: { visible: false } });
    FriendShopMethod.switchLayer(root, false);
  }

  static showBox(root: RootOf<'Friend'>, goods: Goods): void {
    const thing = faceOf(goods);
    const cost = costOf(goods);
    const box = root.find(isGift(goods) ? 'Gift' : 'Buy') as Node;
    fill(box, {
      'Title.Label': nameOf(thing?.table),
      Des: descriptionOf(thing),
      'BuyBtn.Price': String(cost?.count ?? ''),
      'BuyBtn.Price.Image': artOf(cost).Icon,
    });
    if (isGift(goods))
      fill(box, {
        'Bottom.List_5': contentsOf(goods).map((content) => ({
          ...artOf(content),
          Number: String(content.count),
          Name: nameOf(content.table),
          data: content,
        })),
      });
    else fill(box, { ...artIn('Icon', thing), 'Icon.Number': String(thing?.count ?? '') });
    box.visible = true;
    box.zOrder = 2;
    FriendShopMethod.switchLayer(root, true);
  }

  static goodsEntries(): FocusItem[] {
    const goods = heartGoods();
    if (!goods.length) return [];
    const offers = goods.map((each, index) => {
      const thing = faceOf(each);
      const price = isGone(each) ? [spoken(Say.soldOut)] : [spoken(Say.forPrice, amount(costOf(each))), purse()];
      const words = [amount(thing), heartLimit(each), ...price];
      return rowEntry(FriendShopMethod.goodsButton(each), index, each, ...words.filter(Boolean));
    });
    return [entry('RepeatBtn', purse()), ...offers];
  }

  static goodsButton(goods: Goods): string {
    const { table } = faceOf(goods) ?? {};
    return table && 'dropId' in table && table.dropId > 0 ? 'GiftBtn' : 'ItemBtn';
  }

  static boxEntries(goods: Goods): FocusItem[] {
    if (!isGift(goods)) return [buyEntry(goods)];
    const inside = spoken(Say.canHoldKinds, contentsOf(goods).length);
    return [
      entry(
        'BuyBtn',
        nameOf(faceOf(goods)?.table),
        inside,
        spoken(Say.forPrice, amount(costOf(goods))),
        spoken(Say.tapToBuy),
      ),
      entry('GiftDataBtn', spoken(Say.tapToHearContents)),
    ];
  }

  static contentEntries(goods: Goods): FocusItem[] {
    return contentsOf(goods).map((content, index) => rowEntry('Button_List_5', index, content, amount(content)));
  }
}
