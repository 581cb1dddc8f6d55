import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameOf, text } from '../../core/words.ts';
import { type Image, type List, type Node, tweens } from '../../engine/index.ts';
import { ownedAmount, rowOf } from '../../managers/items/itemLists.ts';
import { EXCHANGE, PEDLAR, SEASONAL, SHOP_TOKEN, TOKENS } from '../../rules/shops.ts';
import { COINS, CURRENCY, GEMS, ITEM } from '../../rules/things.ts';
import { descriptionOf, percent } from '../common/ItemDialog.ts';
import { costOf, faceOf, isGift } from '../shared/goods.ts';
import { artOf, exactCount } from '../shared/thing.ts';
import { contentsOf, type Offer, type Shop } from './shopGoods.ts';

/** The picture for each type of shop, and its short name. Several seasonal shops may be open, so each has its own. */
const tabs: Readonly<Record<number, { readonly picture: number; readonly name?: number }>> = {
  [EXCHANGE]: { picture: 10297, name: 10238 },
  [PEDLAR]: { picture: 10300, name: 10240 },
  [SEASONAL]: { picture: 10298 },
  [TOKENS]: { picture: 10767, name: 10550 },
};

const BOUNTY_STARS = 114;
const VOUCHERS = 107009;

/** A currency or item that a shop takes. */
interface Money {
  readonly id: number;
  readonly type?: number;
  /** Thousands are written as K. */
  readonly short?: boolean;
}

const gems: Money = { id: GEMS };
const usual: readonly Money[] = [{ id: COINS, short: true }, gems];

/** The currencies of each type of shop. */
const purses: Readonly<Record<number, readonly Money[]>> = {
  [EXCHANGE]: [{ id: BOUNTY_STARS, short: true }, gems, { type: ITEM, id: VOUCHERS }],
  [TOKENS]: [gems, { id: SHOP_TOKEN, short: true }],
};

/** The heights of the list of goods, without and with the pedlar's buttons. */
const HIGH = 1050;
const LOW = 890;

const LOGO_TASK = 'Logo';

function drawThing(box: Node, thing: Parameters<typeof artOf>[0] & { readonly id: number; readonly count: number }) {
  fill(box, { ...artOf(thing), Number: exactCount(thing) });
}

/** Draws the shops, and the boxes for purchases. */
export class ShopMethod extends PanelMethod {
  static initTabs(root: Node, shops: readonly Shop[], selected: number): void {
    const list = root.find('List_1') as List;
    list.array = shops.map((shop) => {
      const { picture = 0, name = shop.name } = tabs[shop.type] ?? {};
      return { Tab: uiPicture(picture), Name: text(name), data: shop };
    });
    PanelMethod.lightTab(list, selected);
  }

  static initCurrency(root: Node, { type }: Shop): void {
    const purse = purses[type] ?? usual;
    for (const [i, name] of ['Image_1', 'Image_2', 'Image_3'].entries()) {
      const slot = root.find(`Currency.${name}`) as Node;
      const { id = 0, type = CURRENCY, short } = purse[i] ?? {};
      slot.visible = id > 0;
      if (!id) continue;
      const count = ownedAmount(type, id);
      fill(slot, {
        Image: artOf({ table: rowOf(type, id) }).Icon,
        Label: short ? game.StringUtil.formatNumber(count) : String(count),
      });
    }
  }

  static initItemList(root: Node, { type }: Shop, offers: readonly Offer[]): void {
    const isPedlar = type === PEDLAR;
    ShopMethod.closeViews(root);
    const shelves = root.find('Bg_2') as Node;
    const list = shelves.find('List_2') as List;
    list.height = isPedlar ? LOW : HIGH;
    list.render = ShopMethod.handleGoods;
    list.array = offers.map((data) => ({ data }));
    fill(shelves, {
      Line: { visible: isPedlar },
      FreshBtn: { visible: isPedlar },
      TicketBtn: { visible: isPedlar },
      Percent: { visible: type === TOKENS, text: text(10025, game.ShopManager.getTongBaoShopInfo().percent) },
    });
    fill(root, {
      QueryBtn: { visible: isPedlar },
      info1Button: { visible: isPedlar },
    });
  }

  static handleGoods(cell: Node): void {
    const offer: Offer = cell.dataSource.data;
    const { goods, limit, isSoldOut } = offer;
    const face = faceOf(offer.goods);
    const cost = costOf(offer.goods);
    const discount = goods.mystonsaletextId ? Math.round(100 * Number(text(goods.mystonsaletextId))) : 0;
    if (face) drawThing(cell.find('Item') as Node, face);
    fill(cell, {
      Name: nameOf(face?.table),
      Limit: limit,
      'Price.Icon': artOf({ table: cost?.table }).Icon,
      'Price.Label': String(cost?.count ?? 0),
      Discount: { visible: discount > 0 },
      'Discount.Label': `${discount}%`,
      SoldOut: { visible: isSoldOut },
    });
  }

  // ---- the boxes ----

  static closeViews(root: Node): void {
    game.TimerManager.removeTask(LOGO_TASK);
    fill(root, { Buy: { visible: false }, Gift: { visible: false } });
  }

  static isViewOpen = (root: Node): boolean => ['Buy', 'Gift'].some((name) => root.find(name)?.visible);

  static openView(root: Node, offer: Offer): void {
    const face = faceOf(offer.goods);
    const cost = costOf(offer.goods);
    if (!face) return;
    ShopMethod.closeViews(root);
    const box = root.find(isGift(offer.goods) ? 'Gift' : 'Buy') as Node;
    fill(box, {
      'Title.Label': nameOf(face.table),
      Des: descriptionOf(face),
      'BuyBtn.Icon': artOf({ table: cost?.table }).Icon,
      'BuyBtn.Price': String(cost?.count ?? 0),
    });
    if (isGift(offer.goods)) ShopMethod.initGift(box, offer);
    else drawThing(box.find('Item') as Node, face);
    box.visible = true;
  }

  static initGift(box: Node, offer: Offer): void {
    const list = box.find('List_4') as List;
    list.render = (cell) => drawThing(cell.find('Item') as Node, cell.dataSource.data);
    list.array = contentsOf(offer).map((data) => ({ Prob: data.prob ? `${percent(data.prob)}%` : '', data }));
    list.scrollTo(0);
    const logo = box.find('Logo') as Image;
    logo.skin = artOf({ table: faceOf(offer.goods)?.table }).Icon;
    game.TimerManager.addInterval(LOGO_TASK, 1000, () => {
      logo.scale.set(0.9);
      tweens.chain(logo, [
        [{ scale: { x: 1.1, y: 1.1 } }, 500],
        [{ scale: { x: 0.9, y: 0.9 } }, 500],
      ]);
    });
  }
}
