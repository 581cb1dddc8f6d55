import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { due } from '../../managers/redpoints/news.ts';
import { checkFunctionOpen } from '../../managers/role/reach.ts';
import { FEATURE } from '../../rules/features.ts';
import { hasGift } from '../lottery/pools.ts';
import { BountyRankMethod } from '../rank/BountyRankMethod.ts';

/** The kinds of entries. Red dots use these numbers, too. */
export enum Kind {
  FirstGift = 0,
  LimitLottery = 1,
  SignIn = 2,
  Spending = 3,
  Privileges = 4,
  Bounties = 5,
  Recharge = 6,
  Packs = 7,
  CycleTasks = 8,
  Lottery = 9,
}

interface Offer {
  readonly kind: Kind;
  readonly banner: Picture;
  /** The first gift is called as its pack. */
  readonly name?: Show;
  readonly spoken: Say;
  readonly panel: PanelKey;
  readonly args?: unknown;
  readonly feature?: keyof typeof FEATURE;
}

/** An entry of the list. Packs have one for each activity. */
export type Activity = Offer & { readonly activeId?: number };

/** In seconds; a start of 0 means for ever. */
interface Period {
  readonly startTime: number;
  readonly endTime: number;
}

function isRunning({ startTime, endTime }: Period): boolean {
  const now = game.ServerTimeManager.serverTime / 1000;
  return !startTime || (startTime <= now && now <= endTime);
}

function canSignIn(): boolean {
  const signIn = game.ActivityManager.getSevenDaySignInInfo();
  return !!signIn && (signIn.count < 7 || signIn.extraReward.length < 3);
}

/** In the order of the list. */
const offers: readonly Offer[] = [
  {
    kind: Kind.FirstGift,
    banner: Picture.firstPurchaseBanner,
    spoken: Say.firstPurchaseGift,
    panel: 'FirstRecharge',
    feature: 'firstGift',
  },
  {
    kind: Kind.SignIn,
    banner: Picture.signInBanner,
    name: Show.sevenDaySignIn,
    spoken: Say.sevenDaySignIn,
    panel: 'SevenDaySginIn',
    feature: 'signIn',
  },
  {
    kind: Kind.CycleTasks,
    banner: Picture.dailyTasksBanner,
    name: Show.dailyAndWeeklyTasks,
    spoken: Say.dailyAndWeeklyTasks,
    panel: 'CycleTask',
    args: [],
    feature: 'cycleTasks',
  },
  {
    kind: Kind.Packs,
    banner: Picture.helpersBanner,
    name: Show.threeDaysOfHelp,
    spoken: Say.threeDaysOfHelp,
    panel: 'ConsecutiveRecharge',
    feature: 'consecutiveRecharge',
  },
  {
    kind: Kind.Lottery,
    banner: Picture.festivalDrawBanner,
    name: Show.festivalDraw,
    spoken: Say.festivalDraw,
    panel: 'ActivityLottery',
    feature: 'lotteries',
  },
  {
    kind: Kind.Recharge,
    banner: Picture.gemsBanner,
    name: Show.gemsAndPacks,
    spoken: Say.gemsAndPacks,
    panel: 'Recharge',
    feature: 'recharge',
  },
  {
    kind: Kind.Privileges,
    banner: Picture.privilegesBanner,
    name: Show.privilegeCards,
    spoken: Say.privilegeCards,
    panel: 'Privilege',
    feature: 'privileges',
  },
  {
    kind: Kind.LimitLottery,
    banner: Picture.luckyBasketsBanner,
    name: Show.luckyBaskets,
    spoken: Say.luckyBaskets,
    panel: 'LimitLottery',
  },
  {
    kind: Kind.Spending,
    banner: Picture.topUpBanner,
    name: Show.topUpRewards,
    spoken: Say.topUpRewards,
    panel: 'CumulativeActive',
    feature: 'topUpRewards',
  },
  {
    kind: Kind.Bounties,
    banner: Picture.bountyBanner,
    name: Show.weeklyBounties,
    spoken: Say.weeklyBounties,
    panel: 'BountyRank',
    feature: 'ranks',
  },
];

/** Whether something waits there; for packs, in those of an activity. */
const news: { readonly [kind in Kind]?: (activeId?: number) => boolean } = {
  [Kind.SignIn]: () => due('signIn'),
  [Kind.CycleTasks]: () => due('cycleTask'),
  [Kind.Lottery]: () => game.LotteryManager.getActivityLimitLotteryList().some(hasGift),
  [Kind.Packs]: (activeId = 0) => game.RechargeManager.isHaveConsecutiveRechargeReward(activeId),
  [Kind.Recharge]: () => game.RechargeManager.showRedPoint(),
  [Kind.Spending]: () => due('tiers'),
};

/** Whether there is an offer now. The others always are. */
const isOn: { readonly [kind in Kind]?: () => boolean } = {
  [Kind.SignIn]: canSignIn,
  [Kind.Bounties]: () => BountyRankMethod.getRankData() !== undefined,
  [Kind.Lottery]: () => game.JsonTool.getExcelData('ActivityLotteryCfg').some(isRunning),
  [Kind.LimitLottery]: () => game.LotteryManager.getAvailableLimitLotteryList().length > 0,
  [Kind.FirstGift]: () => !game.ShopManager.getIsFirstBuyGift(),
  [Kind.Spending]: () => game.ActivityManager.getChargeInfo4UI().length > 0,
};

export const hasOffer = ({ kind, activeId }: Activity): boolean => !!news[kind]?.(activeId);

const isOpen = ({ kind, feature }: Offer): boolean =>
  (!feature || checkFunctionOpen(FEATURE[feature])) && (isOn[kind]?.() ?? true);

function entriesOf(offer: Offer): readonly Activity[] {
  if (offer.kind !== Kind.Packs) return [offer];
  const packs = game.RechargeManager.getAllAvailableConsecutiveRechargeList();
  return [...(packs?.keys() ?? [])].map((activeId) => ({ ...offer, activeId, args: [activeId, true] }));
}

export const activities = (): Activity[] => offers.filter(isOpen).flatMap(entriesOf);

/** The end of the next open lottery; undefined when all are open for ever. */
export function lotteryEnd(): number | undefined {
  const ends = game.LotteryManager.getAvailableLimitLotteryList().flatMap(({ endTime }) =>
    endTime === -1 ? [] : endTime,
  );
  return ends.length ? Math.min(...ends) : undefined;
}
