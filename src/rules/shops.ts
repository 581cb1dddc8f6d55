import type { Tables } from '../core/tables.gen.ts';
import { nextDay, nextMonth, nextWeek } from './days.ts';

type Shop = Tables['ShopCfg'];
type Goods = Tables['GoodsCfg'];

// The types of shops.
export const EXCHANGE = 1;
export const PEDLAR = 2;
export const SEASONAL = 3;
export const TOKENS = 5;

/** The types that have a tab. Other screens show the other shops. */
const listed = [EXCHANGE, PEDLAR, SEASONAL, TOKENS];

/** The currency of the token shop, which is kept apart from the purse. */
export const SHOP_TOKEN = 110;

/** One ticket pays for new goods at the pedlar's. */
export const REFRESH_TICKET = 105002;
/** Gems that new goods cost without a ticket, and how often a day they can be had so. */
export const REFRESH_GEMS = 10;
export const GEM_REFRESHES = 3;

/** Ways to pay for new goods, as requests number them. */
export const BY_TURN = 1;
export const BY_TICKET = 2;
export const BY_GEMS = 3;

/** How often a day the pedlar brings new goods for free. */
export const freeRefreshes = (privilege: number): number => 1 + privilege;

export const isInSeason = ({ st, et }: Shop, now: number): boolean => st * 1000 < now && now < et * 1000;

/** The open shops in the order of their tabs: first those that close again. */
export function openShops(shops: readonly Shop[], now: number): Shop[] {
  const open = shops.filter((shop) => listed.includes(shop.type) && (!shop.st || isInSeason(shop, now)));
  const seasonal = open.filter(({ type }) => type === SEASONAL).sort((a, b) => a.st - b.st);
  return [...seasonal, ...open.filter(({ type }) => type !== SEASONAL)];
}

const limitsOf = ({ dayLimit, weekLimit, monthLimit }: Goods): number[] => [dayLimit, weekLimit, monthLimit];

/** Whether the player has bought all that a limit allows, or more than that before it was lowered. */
export const isSoldOut = (goods: Goods, bought: number): boolean =>
  limitsOf(goods).some((limit) => limit !== -1 && bought >= limit);

/** The time in milliseconds from which the purchases of goods are counted anew; undefined without a limit. */
export function limitEnds({ dayLimit, weekLimit, monthLimit }: Goods, now: number): number | undefined {
  if (monthLimit !== -1) return nextMonth(now);
  if (weekLimit !== -1) return nextWeek(now);
  return dayLimit === -1 ? undefined : nextDay(now);
}

/** The goods in a shop. Those that are sold out are replaced by others. `bought` counts the player's purchases. */
export function goodsIn(all: readonly Goods[], shop: number, bought: (goods: number) => number): Goods[] {
  const waiting = all.filter(({ sid, isContinuous }) => sid === shop && !isContinuous);
  const there: Goods[] = [];
  const gone = new Set<Goods>();
  // Replacements come last, and may be sold out themselves.
  for (const goods of waiting) {
    if (!goods.nextGoodId.length || !isSoldOut(goods, bought(goods.id))) there.push(goods);
    else if (!gone.has(goods)) {
      gone.add(goods);
      waiting.push(...goods.nextGoodId.flatMap((next) => all.find(({ id }) => id === next) ?? []));
    }
  }
  return there.sort((a, b) => a.order - b.order);
}
