import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import { PanelMethod } from '../../core/PanelMethod.ts';
import { entry, nameOf, spoken } from '../../core/words.ts';
import type { Node } from '../../engine/index.ts';
import { artOf } from '../shared/artOf.ts';
import type { Thing } from '../shared/dialogArgs.ts';
import { fill } from '../shared/fill.ts';
import {
  contentsOf,
  costOf,
  type Goods,
  heartGoods,
  hearts,
  isGone,
  isPack,
  limitText,
  thingIn,
} from './heartGoods.ts';

const descriptionOf = (thing?: Thing): string =>
  thing?.table ? game.StringUtil.getString('TextItem', thing.table.desId) : '';

const amount = ({ count, table }: Thing): string => spoken(10029, count, nameOf(table));

const priceOf = (goods: Goods): string => {
  const cost = costOf(goods);
  return cost ? amount(cost) : '';
};

const purse = (): string => {
  const { table, count } = hearts();
  return spoken(10371, nameOf(table), count);
};

/** Draws the friends' shop, and words what is heard of it. */
export class FriendShopMethod extends PanelMethod {
  static initShop(root: Node): void {
    const { table, count } = hearts();
    fill(root.find('Main.FriendShop') as Node, {
      'BottomBox.Image': artOf({ table }).Icon,
      'BottomBox.Number': game.StringUtil.formatNumber(count),
      List_4: heartGoods().map(FriendShopMethod.#cell),
    });
  }

  static #cell(goods: Goods): object {
    const thing = thingIn(goods);
    const cost = costOf(goods);
    const { Bg, Icon } = artOf({ table: thing?.table });
    return {
      Bg,
      Item: Icon,
      Name: nameOf(thing?.table),
      Number: String(thing?.count ?? ''),
      Price: String(cost?.count ?? ''),
      Image: artOf({ table: cost?.table }).Icon,
      Limit: limitText(goods),
      SellOut: { visible: isGone(goods) },
      Cover: { visible: isGone(goods) },
      data: goods,
    };
  }

  /** The shade lies behind the panel, or over it and under a box. */
  static switchLayer(root: Node, isOverPanel: boolean): void {
    fill(root, { Bg: { zOrder: isOverPanel ? 1 : 0 } });
  }

  static hideBoxes(root: Node): void {
    fill(root, { Buy: { visible: false }, Gift: { visible: false } });
    FriendShopMethod.switchLayer(root, false);
  }

  static showBox(root: Node, goods: Goods): void {
    const thing = thingIn(goods);
    const cost = costOf(goods);
    const box = root.find(isPack(goods) ? 'Gift' : 'Buy') as Node;
    const { Bg, Icon } = artOf({ table: thing?.table });
    fill(box, {
      'Title.Label': nameOf(thing?.table),
      Des: descriptionOf(thing),
      'BuyBtn.Price': String(cost?.count ?? ''),
      'BuyBtn.Price.Image': artOf({ table: cost?.table }).Icon,
    });
    if (isPack(goods))
      fill(box, {
        'Bottom.List_5': contentsOf(goods).map((content) => ({
          ...artOf(content),
          Number: String(content.count),
          Name: nameOf(content.table),
          data: content,
        })),
      });
    else fill(box, { 'Icon.Bg': Bg, 'Icon.Icon': Icon, 'Icon.Number': String(thing?.count ?? '') });
    box.visible = true;
    box.zOrder = 2;
    FriendShopMethod.switchLayer(root, true);
  }

  // ---- what is heard ----

  static goodsEntries(): FocusItem[] {
    const goods = heartGoods();
    if (!goods.length) return [];
    const offers = goods.map((each, index) => {
      const thing = thingIn(each);
      const words = [thing ? amount(thing) : '', limitText(each), spoken(10367, priceOf(each)), purse()];
      return {
        TTS: words.filter(Boolean).join(','),
        gameObj: { name: FriendShopMethod.goodsButton(each), index },
        data: each,
      };
    });
    return [entry('RepeatBtn', purse()), ...offers];
  }

  static goodsButton(goods: Goods): string {
    const { table } = thingIn(goods) ?? {};
    return table && 'dropId' in table && table.dropId > 0 ? 'GiftBtn' : 'ItemBtn';
  }

  static boxEntries(goods: Goods): FocusItem[] {
    if (!isPack(goods)) return [entry('BuyBtn', spoken(10369, priceOf(goods)))];
    const inside = spoken(10372, contentsOf(goods).length);
    return [
      entry('BuyBtn', nameOf(thingIn(goods)?.table), inside, spoken(10367, priceOf(goods)), spoken(10373)),
      entry('GiftDataBtn', spoken(10374)),
    ];
  }

  static contentEntries(goods: Goods): FocusItem[] {
    return contentsOf(goods).map((content, index) => ({
      TTS: amount(content),
      gameObj: { name: 'Button_List_5', index },
      data: content,
    }));
  }
}
