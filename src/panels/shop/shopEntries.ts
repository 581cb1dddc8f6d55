import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { entry, nameOf, spoken, text } from '../../core/words.ts';
import { percent } from '../common/ItemDialog.ts';
import { contentsOf, costOf, faceOf, isGift, type Offer, type Shop } from './shopGoods.ts';

/** So many of a thing. */
export const amount = (thing?: RewardEntry): string =>
  spoken(10029, game.Utilities.accelerateTime(thing?.id ?? 0, thing?.count ?? 0), nameOf(thing?.table));

export const shopEntries = (shops: readonly Shop[]): FocusItem[] =>
  shops.map((data, index) => ({ TTS: text(data.name), gameObj: { name: 'Button_List_1', index }, data }));

/** The name of the entry of goods, which the finger finds by their cell. */
export const entryNameOf = (offer: Offer): string => (isGift(offer) ? 'GiftBtn' : 'ItemBtn');

export const offerEntries = (offers: readonly Offer[]): FocusItem[] =>
  offers.map((offer, index) => {
    const { mystonsalettsId } = offer.goods;
    const cost = costOf(offer);
    const words = [
      mystonsalettsId ? spoken(mystonsalettsId) : '',
      amount(faceOf(offer)),
      offer.limit,
      spoken(10367, amount(cost)),
      spoken(11140, cost?.havingCount ?? 0, nameOf(cost?.table)),
    ];
    return { TTS: words.filter(Boolean).join(','), gameObj: { name: entryNameOf(offer), index }, data: offer };
  });

/** What can be done with the chosen goods. */
export function buyEntries(offer: Offer): FocusItem[] {
  const price = amount(costOf(offer));
  if (!isGift(offer)) return [entry('BuyBtn', spoken(10369, price))];
  const contents = spoken(10372, contentsOf(offer).length);
  return [
    entry('BuyBtn', nameOf(faceOf(offer)?.table), contents, spoken(10367, price), spoken(10373)),
    entry('GiftDataBtn', spoken(10374)),
  ];
}

export const contentEntries = (offer: Offer): FocusItem[] =>
  contentsOf(offer).map((data, index) => {
    const chance = data.prob ? [`${spoken(11518)}${percent(data.prob)}%`] : [];
    return { TTS: [amount(data), ...chance].join(','), gameObj: { name: 'Button_List_4', index }, data };
  });
