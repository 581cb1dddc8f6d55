import type { Tables } from '../core/tables.gen.ts';

/** The stalls, as messages number them, and the places of each. */
export const COMMON = 1;
export const SPECIAL = 2;
export const stallPlaces: Readonly<Record<number, number>> = { [COMMON]: 4, [SPECIAL]: 1 };

/** In the hours with this hot sale, no category has a better price. */
export const NO_HOT_SALE = 113;

/** The most pieces on one place. */
export const FULL_STACK = 100;

const HOUR = 3600;

export const hourOf = (seconds: number): number => Math.floor(seconds / HOUR) * HOUR;

/** Seconds until one piece is sold. A privilege saves a part of them. */
export const sellingTime = ({ sellTime }: Tables['SaleShopCfg'], saved: number): number =>
  sellTime - Math.ceil(sellTime * saved);

/** Pieces of a stack that are sold after some milliseconds. */
export const soldAfter = (count: number, unit: number, elapsed: number): number =>
  Math.min(count, Math.floor(Math.max(0, elapsed) / 1000 / unit));

/** The factor for the price of a category. */
export const bonusOf = (hot: Tables['SaleShopHotCfg'] | undefined, category: number | undefined): number =>
  hot && hot.itemType === category ? Number(hot.discount) : 1;

/** Coins for the sold pieces. Parts of a coin are rounded up, and so are the errors of floating point. */
export const takings = ({ rewardCount }: Tables['SaleShopCfg'], sold: number, bonus: number): number =>
  Math.ceil(sold * rewardCount * bonus);

/** The tips that guests have left since a time, in coins. Both times are milliseconds. */
export function tips(row: Tables['SaleShopGratuityCfg'] | undefined, since: number, now: number): number {
  if (!row || since <= 0) return 0;
  const steps = Math.floor((now - since) / row.intervalTime / 1000);
  return steps > 0 ? Math.ceil(Math.min(steps, row.maxCount) * (row.rewardNum[0] ?? 0)) : 0;
}
