import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type FocusItem, rowEntry, soMany, spoken, text } from '../../core/words.ts';
import type { List } from '../../engine/index.ts';
import { rowOf } from '../../managers/items/itemLists.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { isOffered, isSoldOut } from '../../rules/packs.ts';
import { CURRENCY, GEMS } from '../../rules/things.ts';
import { buttonFaces } from '../shared/buttonFaces.ts';
import { amount } from '../shared/goods.ts';
import { artOf, thingCell } from '../shared/thing.ts';
import { money } from './money.ts';
import { ShopMethod } from './ShopMethod.ts';

export type Pack = Tables['RechargeGoodsCfg'];
export type TopUp = Tables['RechargeCfg'];

/** The type of offers for gems. */
const TOP_UP = 1;

export const packs = (): Pack[] =>
  game.JsonTool.getExcelData('RechargeGoodsCfg')
    .filter((pack) => isOffered(pack, game.RoleManager.getLevel()))
    .sort((a, b) => a.order - b.order);

/** The offer that sells a pack; undefined for a free one. */
function saleOf({ id, rechargeId }: Pack): TopUp | undefined {
  const sale = game.JsonTool.findRow('RechargeCfg', rechargeId);
  if (rechargeId && !sale) console.error(`Pack ${id} has no price: there is no offer ${rechargeId}`);
  return sale;
}

const topUps = (): readonly TopUp[] =>
  game.JsonTool.getExcelData('RechargeCfg').filter(({ rechargeType }) => rechargeType === TOP_UP);

export const isFirst = ({ rechargeId }: TopUp): boolean =>
  !game.RechargeManager.getRechargeIdList().includes(rechargeId);

const isDoubled = (offer: TopUp): boolean => isFirst(offer) && offer.firstRewardId.length > 0;

function bonusOf(offer: TopUp): number {
  const first = isDoubled(offer) ? (offer.firstRewardCount[0] ?? 0) : 0;
  return first + (offer.extraRewardId.length ? (offer.extraRewardCount[0] ?? 0) : 0);
}

/** All gems that the player gets, with the bonus. */
const gemsOf = (offer: TopUp): number => (offer.rewardCount[0] ?? 0) + bonusOf(offer);

export enum Page {
  Packs = 0,
  Gems = 1,
}

/** The picture of each page, with its shown and spoken name. */
const tabs = [
  { page: Page.Packs, picture: Picture.gift, name: Show.packs, spoken: Say.packs },
  { page: Page.Gems, picture: Picture.coinWithPlus, name: Show.gems, spoken: Say.gems },
];

/** The limits of a pack, with the words for its purchases. */
const limits = [
  { column: 'dayLimit', shown: Show.boughtToday, spoken: Say.boughtToday },
  { column: 'weekLimit', shown: Show.boughtThisWeek, spoken: Say.boughtThisWeek },
  { column: 'monthLimit', shown: Show.boughtThisMonth, spoken: Say.boughtThisMonth },
] as const;

/** The heights of the plate under the lists, with room for notes and without. */
const [HIGH, LOW] = [1122, 1062];

const currencyIcon = (id: number): string => artOf({ table: rowOf(CURRENCY, id) }).Icon;

const timesBought = ({ id }: Pack): number => game.RechargeManager.getGoodsBuyTimes(id);
export const isGone = (pack: Pack): boolean => isSoldOut(pack, timesBought(pack));
export const priceTag = ({ price }: TopUp): string => money(price / 100);

function packTag(pack: Pack): string {
  if (isGone(pack)) return text(Show.soldOut);
  const sale = saleOf(pack);
  if (sale) return priceTag(sale);
  return pack.rechargeId ? '' : text(Show.costsNothing);
}

function limitOf(pack: Pack): string {
  const limit = limits.find(({ column }) => pack[column] !== -1);
  return limit ? text(limit.shown, timesBought(pack), pack[limit.column]) : '';
}

export class RechargeMethod extends PanelMethod {
  static initUI(root: RootOf<'Recharge'>, page: Page): void {
    const { isInChina, isReview } = game.LoginManager;
    const { percent } = game.ShopManager.getTongBaoShopInfo();
    fill(root, {
      'Bg_2.Percent': { text: text(Show.gemsReturnTokens, percent), visible: !isReview && percent > 0 },
      'Bg_2.Tips': { text: isInChina ? text(Show.spendWithCare) : '', visible: !isReview },
    });
    const hasNotes = !isReview && (isInChina || percent > 0);
    root.find('Bg_2').height = hasNotes ? HIGH : LOW;
    ShopMethod.initCurrency(root);
    const cells = tabs.map(({ page, picture, name }) => ({ Tab: uiPicture(picture), Name: text(name), data: page }));
    PanelMethod.drawTabs(root, cells, page);
    RechargeMethod.initPage(root, page);
  }

  static listOf = (root: RootOf<'Recharge'>, page: Page): List =>
    root.find(page === Page.Packs ? 'Bg_2.List_2_1' : 'Bg_2.List_2');

  /** Shows a page from its start. */
  static initPage(root: RootOf<'Recharge'>, page: Page): void {
    const list = RechargeMethod.listOf(root, page);
    for (const one of [Page.Packs, Page.Gems]) RechargeMethod.listOf(root, one).visible = one === page;
    list.array = page === Page.Packs ? packs().map(packCell) : topUps().map(topUpCell);
    list.scrollTo(0);
  }

  static openPack(root: RootOf<'Recharge'>, pack: Pack): void {
    fill(root, {
      'Gift.Image_2': uiPicture(pack.iconId),
      'Gift.Title.Label': text(pack.gamerechargenameId),
      'Gift.Des': text(pack.rechargedesId),
      'Gift.Bottom.List_4': rewardsOf(pack).map(thingCell),
      Gift: { visible: true },
    });
  }

  static initTabsByA11y(): FocusItem[] {
    const { percent } = game.ShopManager.getTongBaoShopInfo();
    return tabs.map(({ page, spoken: name }) =>
      rowEntry('Button_List_1', page, page, spoken(name), ...(percent ? [spoken(Say.gemsReturnTokens, percent)] : [])),
    );
  }

  static initPageByA11y(page: Page): FocusItem[] {
    return page === Page.Packs ? packs().map(packEntry) : topUps().map(topUpEntry);
  }
}

function packCell(pack: Pack): object {
  const limit = limitOf(pack);
  const face = pack.rechargeId ? Picture.goldButton : Picture.jadeButton;
  return {
    Number: text(pack.gamerechargenameId),
    Des: text(pack.rechargedesId),
    Image_2: uiPicture(pack.iconId),
    Price: { text: packTag(pack), ground: buttonFaces[isGone(pack) ? Picture.creamButton : face] },
    RechargeGoodBuyBtn: { skin: uiPicture(face), gray: isGone(pack) },
    Give: { text: limit, visible: limit !== '' },
    Image_1: { visible: pack.isRecommend },
    Percent: { text: text(Show.recommended), visible: pack.isRecommend },
    data: pack,
  };
}

function topUpCell(offer: TopUp): object {
  const { rewardType, rewardId, firstRewardCount, extraRewardCount } = offer;
  const bonus = bonusOf(offer);
  const first = isFirst(offer);
  const more = { visible: bonus > 0 };
  return {
    Number: text(offer.gamerechargenameId),
    Des: text(offer.rechargedesId, ...extraRewardCount.slice(0, 1), ...firstRewardCount.slice(0, 1), gemsOf(offer)),
    Image_1: { visible: first },
    Image_2: uiPicture(offer.iconId),
    Image_3: currencyIcon(rewardType[0] === CURRENCY ? (rewardId[0] ?? GEMS) : GEMS),
    Image_4: { skin: currencyIcon(GEMS), ...more },
    Bg_4: more,
    Give: { text: text(isDoubled(offer) ? Show.firstPurchase : Show.extra), ...more },
    GiveNum: { text: String(bonus), ...more },
    Price: priceTag(offer),
    Percent: { text: `${100 * Number(text(Show.firstPurchaseFactor))}%`, visible: first },
    data: offer,
  };
}

/** In play by ear a pack has no page of its own, so its entry names the contents. */
function packEntry(pack: Pack, index: number): FocusItem {
  const sale = saleOf(pack);
  const bought = limits
    .filter(({ column }) => pack[column] !== -1)
    .map((limit) => spoken(limit.spoken, timesBought(pack), pack[limit.column]));
  const price = [...(sale ? [priceTag(sale)] : []), text(pack.gamerechargenameId)].join(',');
  const words = [
    price,
    ...(sale || pack.rechargeId ? [] : [spoken(Say.costsNothing)]),
    ...bought,
    text(pack.rechargedesId),
    ...rewardsOf(pack).map(amount),
    ...(pack.isRecommend ? [spoken(Say.recommended)] : []),
    spoken(isGone(pack) ? Say.soldOut : Say.tapToGet),
  ];
  return { ...rowEntry('RechargeGoodBtn', index, pack, ...words), price };
}

function topUpEntry(offer: TopUp, index: number): FocusItem {
  const gems = (count: number) => soMany(count, rowOf(CURRENCY, GEMS));
  const bonus = bonusOf(offer);
  const price = [priceTag(offer), gems(offer.rewardCount[0] ?? 0)].join(',');
  const words = [
    price,
    ...(isDoubled(offer) ? [spoken(Say.firstPurchase)] : []),
    ...(bonus ? [spoken(Say.andAsPresent, gems(bonus), gems(gemsOf(offer)))] : []),
  ];
  return { ...rowEntry('Button_List_2', index, offer, ...words), price };
}
