import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { ThingLists } from '../../managers/items/itemLists.ts';
import { isMet } from '../../managers/role/reach.ts';
import { drawsToFirst } from '../../rules/activityLottery.ts';
import type { Prize } from './PrizeCards.ts';

export type Pool = Tables['ActivityLotteryCfg'];
/** A gift for many draws. */
export type Gift = Tables['ActivityLotteryCountReward'];

/** This pool has no guest and never closes. */
const FESTIVAL = 101;

export const isFestival = ({ id }: Pool): boolean => id === FESTIVAL;

/** Milliseconds until a pool closes; undefined for one that never does. */
export const closesIn = ({ endTime }: Pool): number | undefined =>
  endTime ? endTime * 1000 - game.ServerTimeManager.serverTime : undefined;

const infoOf = ({ id }: Pool) => game.LotteryManager.getActivityLotteryList().find((info) => info.id === id);

export const drawsFrom = (pool: Pool): number => infoOf(pool)?.count ?? 0;

/** The number of draws within which the first prize comes. */
export const toFirst = (pool: Pool): number => drawsToFirst(pool, infoOf(pool)?.pitySystemCount ?? 0);

export const firstPrize = ({ library: [first = 0] }: Pool): RewardEntry | undefined => prizeThings(first)[0];

export function firstPrizeWords(pool: Pool): string {
  const prize = firstPrize(pool);
  return game.ItemManager.getListTTSByItemList(prize ? [prize] : []);
}

export const guestOf = (pool: Pool): Tables['Card'] | undefined =>
  pool.cardId && !isFestival(pool) ? game.JsonTool.getExcelData('Card', pool.cardId) : undefined;

/** Whether the first prize is enough to invite the guest, who isn't there yet and would come. */
export function invites(pool: Pool, guest: Tables['Card']): boolean {
  if (game.CardManager.getCard(guest.id).level || !isMet(guest)) return false;
  const { costType, costId, costCount } = guest;
  const prize = firstPrize(pool);
  return costType.every(
    (type, i) => prize?.type === type && prize.id === costId[i] && prize.count >= (costCount[i] ?? 0),
  );
}

export const priceOfDraws = ({ costType, costId, costCount }: Pool, draws = 1): ThingLists => ({
  types: costType.slice(0, 1),
  ids: costId.slice(0, 1),
  counts: costCount.slice(0, 1).map((count) => count * draws),
});

export const ticketOf = (pool: Pool): RewardEntry | undefined => game.ItemManager.getListByArray(priceOfDraws(pool))[0];

/** The things of a prize. The first one stands for all of them. */
export const prizeThings = (prize: number): readonly RewardEntry[] =>
  game.ItemManager.getActivityItemDataByRewardId(prize);

/** There are cards for five qualities. */
export const qualityOf = (thing: RewardEntry | undefined): number =>
  Math.min(Math.max(thing?.table?.quality ?? 1, 1), 5);

/** Prizes from this quality on are special. */
const FINE = 4;

/** The card of a prize, as a list of one; empty for an unknown prize. */
export function prizeOf(id: number): Prize[] {
  const [thing] = prizeThings(id);
  const quality = qualityOf(thing);
  return thing ? [{ thing, front: game.ItemManager.getLotteryBaseId(quality) ?? 0, isFine: quality >= FINE }] : [];
}

export const giftsOf = ({ id }: Pool): Gift[] =>
  game.JsonTool.getExcelData('ActivityLotteryCountReward')
    .filter(({ activityId }) => activityId === id)
    .sort((a, b) => a.lotteryCount - b.lotteryCount);

export function giftState(gift: Gift, pool: Pool): 'taken' | 'ready' | 'waits' {
  const taken = game.LotteryManager.getActivityLotteryRewardList().find(({ id }) => id === pool.id)?.rewardList;
  if (taken?.includes(gift.id)) return 'taken';
  return drawsFrom(pool) >= gift.lotteryCount ? 'ready' : 'waits';
}

export const hasGift = (pool: Pool): boolean => giftsOf(pool).some((gift) => giftState(gift, pool) === 'ready');
