import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameFor, nameOf, priced, rowEntry, spoken, text } from '../../core/words.ts';
import type { List, Node } from '../../engine/index.ts';
import { ownedAmount, rowOf } from '../../managers/items/itemLists.ts';
import { STARS, VOUCHER } from '../../rules/ranks.ts';
import { EXCHANGE, PEDLAR, SEASONAL, SHOP_TOKEN, TOKENS } from '../../rules/shops.ts';
import { COINS, CURRENCY, GEMS, ITEM } from '../../rules/things.ts';
import { descriptionOf, percent } from '../common/ItemDialog.ts';
import { amount, buyEntry, costOf, faceOf, isGift } from '../shared/goods.ts';
import { pulse } from '../shared/pulse.ts';
import { artIn, artOf, exactCount } from '../shared/thing.ts';
import { contentsOf, type Offer, type Shop } from './shopGoods.ts';

/** The picture for each type of shop, and its short name. Several seasonal shops may be open, so each has its own. */
const tabs: Readonly<Record<number, { readonly picture: number; readonly name?: number }>> = {
  [EXCHANGE]: { picture: Picture.bag, name: Show.exchange },
  [PEDLAR]: { picture: Picture.baskets, name: Show.pedlar },
  [SEASONAL]: { picture: Picture.gem },
  [TOKENS]: { picture: Picture.coins, name: Show.tokens },
};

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
  [EXCHANGE]: [{ id: STARS, short: true }, gems, { type: ITEM, id: VOUCHER }],
  [TOKENS]: [gems, { id: SHOP_TOKEN, short: true }],
};

/** The heights of the list of goods, without and with the pedlar's buttons. */
const HIGH = 1050;
const LOW = 890;

/** The height of a line on a cell. */
const LINE = 34;

const LOGO_TASK = 'Logo';

const itemIn = (thing: RewardEntry) => ({ ...artIn('Item', thing), 'Item.Number': exactCount(thing) });

function goodsCell(offer: Offer) {
  const { goods, limit, isSoldOut } = offer;
  const face = faceOf(goods);
  const cost = costOf(goods);
  const discount = goods.mystonsaletextId ? Math.round(100 * Number(text(goods.mystonsaletextId))) : 0;
  return {
    ...(face && itemIn(face)),
    // Without a limit the name has its room, too.
    Name: { text: nameOf(face?.table), height: limit ? LINE : 2 * LINE },
    Limit: limit,
    'Price.Icon': artOf(cost).Icon,
    'Price.Label': String(cost?.count ?? 0),
    Discount: { visible: discount > 0 },
    'Discount.Label': `${discount}%`,
    SoldOut: { visible: isSoldOut },
    data: offer,
  };
}

export class ShopMethod extends PanelMethod {
  static initTabs(root: RootOf<'Shop'>, shops: readonly Shop[], selected: number): void {
    const cells = shops.map((shop) => {
      const { picture = 0, name = shop.name } = tabs[shop.type] ?? {};
      return { Tab: uiPicture(picture), Name: text(name), data: shop };
    });
    PanelMethod.drawTabs(root, cells, selected);
  }

  /** Shows how much the player has of what a shop takes; without one coins and gems. */
  static initCurrency(root: RootOf<'Shop' | 'Recharge'>, shop?: Shop): void {
    const purse = purses[shop?.type ?? 0] ?? usual;
    for (const [i, name] of ['Image_1', 'Image_2', 'Image_3'].entries()) {
      const slot = root.find('Currency').child(name);
      const { id = 0, type = CURRENCY, short } = purse[i] ?? {};
      const count = ownedAmount(type, id);
      slot?.fill({ visible: id > 0 });
      if (!slot || !id) continue;
      fill(slot, {
        Image: artOf({ table: rowOf(type, id) }).Icon,
        Label: short ? game.StringUtil.formatNumber(count) : String(count),
      });
    }
  }

  static initItemList(root: RootOf<'Shop'>, { type }: Shop, offers: readonly Offer[]): void {
    const isPedlar = type === PEDLAR;
    ShopMethod.closeViews(root);
    const shelves = root.find('Bg_2');
    fill(shelves, { List_2: { height: isPedlar ? LOW : HIGH } });
    fill(shelves, {
      List_2: offers.map(goodsCell),
      Line: { visible: isPedlar },
      FreshBtn: { visible: isPedlar },
      TicketBtn: { visible: isPedlar },
      Percent: {
        visible: type === TOKENS,
        text: text(Show.gemsReturnTokens, game.ShopManager.getTongBaoShopInfo().percent),
      },
    });
    fill(root, { QueryBtn: { visible: isPedlar }, info1Button: { visible: isPedlar } });
  }

  static closeViews(root: RootOf<'Shop'>): void {
    game.TimerManager.removeTask(LOGO_TASK);
    fill(root, { Buy: { visible: false }, Gift: { visible: false } });
  }

  static isViewOpen = (root: RootOf<'Shop'>): boolean => ['Buy', 'Gift'].some((name) => root.find(name)?.visible);

  static openView(root: RootOf<'Shop'>, offer: Offer): void {
    const face = faceOf(offer.goods);
    const cost = costOf(offer.goods);
    if (!face) return;
    ShopMethod.closeViews(root);
    const box = root.find(isGift(offer.goods) ? 'Gift' : 'Buy');
    fill(box, {
      'Title.Label': nameOf(face.table),
      Des: descriptionOf(face),
      'BuyBtn.Icon': artOf(cost).Icon,
      'BuyBtn.Price': String(cost?.count ?? 0),
    });
    if (isGift(offer.goods)) ShopMethod.initGift(box, offer);
    else fill(box, itemIn(face));
    box.visible = true;
  }

  static initGift(box: Node, offer: Offer): void {
    const list = box.find('List_4') as List;
    list.array = contentsOf(offer).map((data) => ({
      ...itemIn(data),
      Prob: data.prob ? `${percent(data.prob)}%` : '',
      data,
    }));
    list.scrollTo(0);
    fill(box, { Logo: artOf(faceOf(offer.goods)).Icon });
    pulse(LOGO_TASK, box.find('Logo') as Node, 0.9, 1.1);
  }
}

export const shopEntries = (shops: readonly Shop[]): FocusItem[] =>
  shops.map((data, index) => rowEntry('Button_List_1', index, data, text(data.name)));

/** The name of the entry for goods, which the finger finds by their cell. */
export const entryNameOf = (offer: Offer): string => (isGift(offer.goods) ? 'GiftBtn' : 'ItemBtn');

export const offerEntries = (offers: readonly Offer[]): FocusItem[] =>
  offers.map((offer, index) => {
    const { mystonsalettsId } = offer.goods;
    const cost = costOf(offer.goods);
    const price = [
      spoken(Say.forPrice, amount(cost)),
      spoken(Say.moneyYouHave, cost?.havingCount ?? 0, nameFor(cost?.havingCount, cost?.table)),
    ];
    const words = [
      mystonsalettsId ? spoken(mystonsalettsId) : '',
      amount(faceOf(offer.goods)),
      offer.limit,
      ...(offer.isSoldOut ? [spoken(Say.soldOut)] : price),
    ];
    return { ...rowEntry(entryNameOf(offer), index, offer, ...words.filter(Boolean)), about: offer.goods.id };
  });

export function buyEntries(offer: Offer): FocusItem[] {
  if (!isGift(offer.goods)) return [buyEntry(offer.goods)];
  const price = amount(costOf(offer.goods));
  const contents = spoken(Say.canHoldKinds, contentsOf(offer).length);
  const name = nameOf(faceOf(offer.goods)?.table);
  return [
    priced(price, 'BuyBtn', name, contents, spoken(Say.tapToBuy)),
    entry('GiftDataBtn', spoken(Say.tapToHearContents)),
  ];
}

export const contentEntries = (offer: Offer): FocusItem[] =>
  contentsOf(offer).map((data, index) => {
    const chance = data.prob ? [`${spoken(Say.chance)}${percent(data.prob)}%`] : [];
    return rowEntry('Button_List_4', index, data, amount(data), ...chance);
  });
