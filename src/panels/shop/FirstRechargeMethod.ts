import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { type FocusItem, priced, spoken, text } from '../../core/words.ts';
import { entryOf } from '../../managers/items/prices.ts';
import { FIRST_GIFT, GIFT_CARD } from '../../rules/packs.ts';
import { HEAD, type Thing, things } from '../../rules/things.ts';
import { cardName, tradeOf } from '../shared/staffCard.ts';
import { artOf, headArt, headWords } from '../shared/thing.ts';
import { wantedWords } from '../shared/wanted.ts';
import { money, priceOfOffer } from './money.ts';

type Point = readonly [x: number, y: number];

/** The places of one, two or more things. */
const places: readonly (readonly Point[])[] = [
  [[145, 300]],
  [
    [134, 417],
    [55, 268],
  ],
  [
    [129, 158],
    [34, 310],
    [159, 462],
  ],
];

function contents(): Thing[] {
  const gift = game.JsonTool.getExcelData('RechargeCfg', FIRST_GIFT);
  return gift ? things(gift.rewardType, gift.rewardId, gift.rewardCount) : [];
}

/** The details of the thing in each place; undefined for a head. */
export const details = (): (RewardEntry | undefined)[] => contents().map(entryOf);

function said(thing: Thing): string {
  if (thing.kind === HEAD) return headWords(thing.id);
  const shown = entryOf(thing);
  return shown ? game.ItemManager.getListTTSByItemList([shown]) : '';
}

/** What a player gets who has won the card already; empty for all others. */
function inPlaceOfCard(): string {
  const card = game.JsonTool.getExcelData('Card', GIFT_CARD);
  return card && game.CardManager.getCard(GIFT_CARD).level ? wantedWords(card) : '';
}

export class FirstRechargeMethod extends PanelMethod {
  static initUI(root: RootOf<'FirstRecharge'>): void {
    const card = game.JsonTool.getExcelData('Card', GIFT_CARD) ?? {};
    const name = `${tradeOf(card).name}·${cardName(card)}`;
    const instead = inPlaceOfCard();
    fill(root, {
      'RewardBox.GiftTitle.Bg.GiftLabel': text(Show.allThisFor, money(priceOfOffer(FIRST_GIFT))),
      'RewardBox.Name_1': name,
      'RewardBox.Name_2': name,
      'RewardBox.Joins': instead ? text(Show.cookReplacedBy, instead) : text(Show.cookJoinsYou),
    });
    FirstRechargeMethod.initGoods(root);
  }

  static initGoods(root: RootOf<'FirstRecharge'>): void {
    const given = contents();
    const points = places[Math.min(given.length, places.length) - 1] ?? [];
    for (const slot of [0, 1, 2]) {
      const thing = given[slot];
      const [x = 0, y = 0] = points[slot] ?? [];
      const good = `RewardBox.GoodsBox.Good_${slot + 1}`;
      fill(root, { [good]: { x, y, visible: thing !== undefined } });
      const shown = thing && entryOf(thing);
      const art =
        thing?.kind === HEAD
          ? { ...headArt(thing.id), Count: '' }
          : { ...artOf(shown), Count: String(thing?.count ?? '') };
      for (const [part, value] of Object.entries(art)) fill(root, { [`${good}.${part}`]: value });
    }
  }

  static initFirstListByA11y(): FocusItem[] {
    const price = money(priceOfOffer(FIRST_GIFT));
    const gift = spoken(Say.firstPurchaseBrings, contents().map(said).filter(Boolean).join(','));
    const instead = inPlaceOfCard();
    const guest = instead ? spoken(Say.cookReplacedBy, instead) : spoken(Say.cookJoinsYou);
    return [priced(price, 'ConfirmButton', gift + guest + spoken(Say.tapToBuyGift))];
  }
}
