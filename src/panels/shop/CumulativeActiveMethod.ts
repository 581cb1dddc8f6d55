import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import type { ActivityTierInfo } from '../../managers/activities/ActivityManager.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { TierState } from '../../rules/tiers.ts';
import { artOf, exactCount } from '../shared/thing.ts';

const TAB = 10767;

/** The words for a tier's state. */
const states = { [TierState.Taken]: 10109, [TierState.Short]: 10092, [TierState.Ready]: 10107 } as const;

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
    PanelMethod.drawTabs(root, [{ Tab: uiPicture(TAB), Name: text(10790) }], 0);
    fill(root, { 'Bg_2.List_2': tiers().map(tierCell) });
    CumulativeActiveMethod.drawTime(root);
  }

  static drawTime(root: RootOf<'CumulativeActive'>): void {
    fill(root, { 'Time.Label': text(10725) + (untilEnd() || '0') });
  }

  static initTabsByA11y(): FocusItem[] {
    const left = untilEnd();
    return [entry('Button_List_1', spoken(11126), ...(left ? [spoken(11717, left)] : []))];
  }

  static initTiersByA11y(): FocusItem[] {
    return tiers().map((tier, index) => {
      const rewards = game.ItemManager.getListTTSByItemList(rewardsOf(tier));
      const words = [spoken(states[tier.type]), rewards, spoken(local(11131, 11264), tier.amountTpl)];
      return rowEntry('Button_List_2', index, tier, spoken(11130, tier.stage), ...words);
    });
  }

  static isOver(): boolean {
    const [first] = game.ActivityManager.getChargeInfo4UI();
    return !!first?.info.every(({ type }) => type === TierState.Taken);
  }

  /** The sum so far, and the missing one for the next reward, in words. */
  static summary(): string {
    if (CumulativeActiveMethod.isOver()) return spoken(11155);
    const [first] = game.ActivityManager.getChargeInfo4UI();
    const next = first?.info.find(({ type }) => type === TierState.Short);
    const paid = spoken(local(11128, 11262), first?.total ?? 0);
    return next ? `${paid},${spoken(local(11129, 11263), missing(next))}` : paid;
  }
}

function tierCell(tier: ActivityTierInfo, index: number, all: readonly ActivityTierInfo[]) {
  const { type, amount, amountTpl } = tier;
  return {
    Name: text(local(10720, 10869), amountTpl),
    Next: { visible: all.findIndex((one) => one.type === TierState.Short) === index },
    Lit: { visible: type === TierState.Ready },
    Type0: { visible: type === TierState.Taken },
    Type1: { visible: type === TierState.Ready },
    Type2: { visible: type === TierState.Short },
    'Type1.ProgressBar': { value: 1 },
    'Type1.Process': text(10735),
    'Type2.ProgressBar': { value: amount / amountTpl },
    'Type2.Process': `${amount}/${amountTpl}`,
    List_3: rewardsOf(tier).map((thing) => {
      const { Bg, Icon } = artOf(thing);
      return { Bg, Item: Icon, Value: exactCount(thing), data: thing };
    }),
    data: tier,
  };
}
