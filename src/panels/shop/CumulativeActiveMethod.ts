import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { ActivityTierInfo } from '../../managers/activities/ActivityManager.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { TierState } from '../../rules/tiers.ts';
import { artOf, exactCount } from '../shared/thing.ts';

/** The words for a tier's state. */
const states = {
  [TierState.Taken]: Say.alreadyCollected,
  [TierState.Short]: Say.notYetReached,
  [TierState.Ready]: Say.ready,
} as const;

/** The home market counts in yuan. */
const local = (home: number, abroad: number): number => (game.LoginManager.isInChina ? home : abroad);

const tiers = (): readonly ActivityTierInfo[] => game.ActivityManager.getChargeInfo4UI().flatMap(({ info }) => info);

/** The sum that is missing for a tier, without the errors of floating point. */
export const missing = ({ amountTpl, amount }: ActivityTierInfo): number => Number((amountTpl - amount).toFixed(2));

/** The time until the last activity ends, in words; empty when it is over. */
function untilEnd(): string {
  const end = Math.max(0, ...game.ActivityManager.getChargeInfo4UI().map(({ et }) => et)) * 1000;
  const left = end - game.ServerTimeManager.serverTime;
  return left > 0 ? game.Utilities.formatCountdownTwoUnits(left) : '';
}

export class CumulativeActiveMethod extends PanelMethod {
  static initUI(root: RootOf<'CumulativeActive'>): void {
    PanelMethod.drawTabs(root, [{ Tab: uiPicture(Picture.coins), Name: text(Show.topUps) }], 0);
    fill(root, { 'Bg_2.List_2': tiers().map(tierCell) });
    CumulativeActiveMethod.drawTime(root);
  }

  static drawTime(root: RootOf<'CumulativeActive'>): void {
    fill(root, { 'Time.Label': text(Show.topUpTimeLeft) + (untilEnd() || '0') });
  }

  static initTabsByA11y(): FocusItem[] {
    const left = untilEnd();
    return [entry('Button_List_1', spoken(Say.topUpTitle), ...(left ? [spoken(Say.timeUntilEnd, left)] : []))];
  }

  static initTiersByA11y(): FocusItem[] {
    return tiers().map((tier, index) => {
      const rewards = game.ItemManager.getListTTSByItemList(rewardsOf(tier));
      const words = [
        spoken(states[tier.type]),
        rewards,
        spoken(local(Say.forYuanInAll, Say.forDollarsInAll), tier.amountTpl),
      ];
      return rowEntry('Button_List_2', index, tier, spoken(Say.rewardNumber, tier.stage), ...words);
    });
  }

  static isOver(): boolean {
    const [first] = game.ActivityManager.getChargeInfo4UI();
    return !!first?.info.every(({ type }) => type === TierState.Taken);
  }

  /** The sum so far, and the missing one for the next reward, in words. */
  static summary(): string {
    if (CumulativeActiveMethod.isOver()) return spoken(Say.allRewardsCollected);
    const [first] = game.ActivityManager.getChargeInfo4UI();
    const next = first?.info.find(({ type }) => type === TierState.Short);
    const paid = spoken(local(Say.toppedUpYuan, Say.toppedUpDollars), first?.total ?? 0);
    return next ? `${paid},${spoken(local(Say.yuanToNextReward, Say.dollarsToNextReward), missing(next))}` : paid;
  }
}

function tierCell(tier: ActivityTierInfo, index: number, all: readonly ActivityTierInfo[]) {
  const { type, amount, amountTpl } = tier;
  return {
    Name: text(local(Show.topUpYuan, Show.topUpDollars), amountTpl),
    Next: { visible: all.findIndex((one) => one.type === TierState.Short) === index },
    Lit: { visible: type === TierState.Ready },
    Type0: { visible: type === TierState.Taken },
    Type1: { visible: type === TierState.Ready },
    Type2: { visible: type === TierState.Short },
    'Type1.ProgressBar': { value: 1 },
    'Type1.Process': text(Show.alreadyDone),
    'Type2.ProgressBar': { value: amount / amountTpl },
    'Type2.Process': `${amount}/${amountTpl}`,
    'Type2.Button': { gray: true },
    List_3: rewardsOf(tier).map((thing) => {
      const { Bg, Icon } = artOf(thing);
      return { Bg, Item: Icon, Value: exactCount(thing), data: thing };
    }),
    data: tier,
  };
}
