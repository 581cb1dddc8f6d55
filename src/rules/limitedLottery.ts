import type { Tables } from '../core/tables.gen.ts';
import { type Thing, things } from './things.ts';

type Lottery = Tables['LimitLottery'];

/** The two ways to pay for a draw, as requests number them. Each has a button. */
export const FIRST_PRICE = 1;
export const SECOND_PRICE = 2;

/** Draws that are left the first way. `made` are those that the player has made. */
export const firstDrawsLeft = ({ button1Count }: Lottery, made: number): number => Math.max(button1Count - made, 0);

/** The price of the next draw, paid the first way. Each draw may have its own price; the last price stays. */
export function firstPrice({ item1costType, item1costId, item1costCount }: Lottery, made: number): Thing | undefined {
  const prices = things(item1costType, item1costId, item1costCount);
  return prices[Math.min(made, prices.length - 1)];
}

/** The price of every draw, paid the second way. */
export const secondPrice = ({ item2costType, item2costId, item2costCount }: Lottery): Thing | undefined =>
  things(item2costType, item2costId, item2costCount)[0];

/** The weights for the next draw. A prize that the player can win no more leaves its chance to the others. */
export const weightsLeft = (
  { limitlotterypoolWeight: weights }: Lottery,
  prizes: readonly Tables['LimitLotteryPool'][],
  log: readonly { readonly id: number; readonly num: number }[],
): number[] => prizes.map((prize, i) => (winsLeft(prize, wonOf(log, prize.id)) ? (weights[i] ?? 0) : 0));

export const wonOf = (log: readonly { readonly id: number; readonly num: number }[], prize: number): number =>
  log.find(({ id }) => id === prize)?.num ?? 0;

/** How often the player can still win a prize; -1: any number of times. `won` counts the wins so far. */
export const winsLeft = ({ lotteryCount }: Tables['LimitLotteryPool'], won: number): number =>
  lotteryCount < 0 ? -1 : Math.max(lotteryCount - won, 0);
