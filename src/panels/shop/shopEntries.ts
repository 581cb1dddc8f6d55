import { entry, type FocusItem, nameFor, nameOf, priced, rowEntry, spoken, text } from '../../core/words.ts';
import { percent } from '../common/ItemDialog.ts';
import { amount, costOf, faceOf, isGift } from '../shared/goods.ts';
import { contentsOf, type Offer, type Shop } from './shopGoods.ts';

export const shopEntries = (shops: readonly Shop[]): FocusItem[] =>
  shops.map((data, index) => rowEntry('Button_List_1', index, data, text(data.name)));

/** The name of the entry for goods, which the finger finds by their cell. */
export const entryNameOf = (offer: Offer): string => (isGift(offer.goods) ? 'GiftBtn' : 'ItemBtn');

export const offerEntries = (offers: readonly Offer[]): FocusItem[] =>
  offers.map((offer, index) => {
    const { mystonsalettsId } = offer.goods;
    const cost = costOf(offer.goods);
    const price = [
      spoken(10367, amount(cost)),
      spoken(11140, cost?.havingCount ?? 0, nameFor(cost?.havingCount, cost?.table)),
    ];
    const words = [
      mystonsalettsId ? spoken(mystonsalettsId) : '',
      amount(faceOf(offer.goods)),
      offer.limit,
      ...(offer.isSoldOut ? [spoken(10368)] : price),
    ];
    return rowEntry(entryNameOf(offer), index, offer, ...words.filter(Boolean));
  });

/** The actions for the chosen goods. */
export function buyEntries(offer: Offer): FocusItem[] {
  const price = amount(costOf(offer.goods));
  if (!isGift(offer.goods)) return [entry('BuyBtn', spoken(10369, price))];
  const contents = spoken(10372, contentsOf(offer).length);
  const name = nameOf(faceOf(offer.goods)?.table);
  return [priced(price, 'BuyBtn', name, contents, spoken(10373)), entry('GiftDataBtn', spoken(10374))];
}

export const contentEntries = (offer: Offer): FocusItem[] =>
  contentsOf(offer).map((data, index) => {
    const chance = data.prob ? [`${spoken(11518)}${percent(data.prob)}%`] : [];
    return rowEntry('Button_List_4', index, data, amount(data), ...chance);
  });
