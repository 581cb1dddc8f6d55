import { game } from '../../core/game.ts';
import { Picture, Say, Show } from '../../core/named.gen.ts';
import type { RewardEntry } from '../../core/needs.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, spoken, text } from '../../core/words.ts';
import type { SevenDaySignInInfo } from '../../managers/activities/ActivityManager.ts';
import { rewardsOf } from '../../managers/items/prices.ts';
import { nextDay } from '../../rules/days.ts';
import { DAYS, isDue } from '../../rules/signIn.ts';
import { amount } from '../shared/goods.ts';
import { artIn, exactCount } from '../shared/thing.ts';

export type Day = Tables['SignInSeven'];

export type State = 'taken' | 'ready' | 'waits';

export const COUNTDOWN = 'SevenDaySginInCtrl_SginInTime';

const days = (): readonly Day[] => game.JsonTool.getExcelData('SignInSeven');
export const extraDays = (): readonly Day[] => days().filter(({ extraReward }) => extraReward);

const now = (): number => game.ServerTimeManager.serverTime;
export const nextDayIn = ({ lastTime }: SevenDaySignInInfo): number => nextDay(lastTime) - now();
const isOpen = ({ lastTime }: SevenDaySignInInfo): boolean => isDue(lastTime, now());

export function dayState(info: SevenDaySignInInfo, day: number): State {
  if (day <= info.count) return 'taken';
  return day === info.count + 1 && isOpen(info) ? 'ready' : 'waits';
}

export function extraState({ count, extraReward }: SevenDaySignInInfo, day: number): State {
  if (extraReward.includes(day)) return 'taken';
  return count >= day ? 'ready' : 'waits';
}

export const isFinished = ({ count, extraReward }: SevenDaySignInInfo): boolean =>
  count >= DAYS && extraReward.length >= extraDays().length;

export const presentOf = (day: Day): RewardEntry | undefined => rewardsOf(day)[0];

export const extraOf = (day: Day): RewardEntry | undefined =>
  game.ItemManager.getListByArray({
    types: day.extraRewardType,
    ids: day.extraRewardId,
    counts: day.extraRewardNum,
  })[0];

const signs = (cell: string, state: State) => ({
  [`${cell}.Receive`]: { visible: state === 'taken' },
  [`${cell}.Select`]: { visible: state === 'ready' },
});

export class SevenDaySginInMethod extends PanelMethod {
  static initUI(root: RootOf<'SevenDaySginIn'>, info: SevenDaySignInInfo): void {
    for (const { id } of days())
      fill(root, { [`Main.Item_${id}.Day`]: text(Show.day, game.StringUtil.numberToChinese(id)) });
    SevenDaySginInMethod.initSevenDayUI(root, info);
  }

  static initSevenDayUI(root: RootOf<'SevenDaySginIn'>, info: SevenDaySignInInfo): void {
    for (const day of days()) {
      const cell = `Main.Item_${day.id}`;
      const state = dayState(info, day.id);
      fill(root, signs(cell, state));
      const thing = presentOf(day);
      if (day.imageId) fill(root, { [`${cell}.Image`]: uiPicture(day.imageId) });
      // The button that collects it stands below it.
      else fill(root, { [`${cell}.Item`]: { y: state === 'ready' ? 54 : 76 } });
      if (thing) fill(root, { [`${cell}.Item.Label`]: exactCount(thing), ...artIn(`${cell}.Item`, thing) });
    }
    extraDays().forEach((day, i) => {
      const cell = `Extra.Item_${i + 1}`;
      const thing = extraOf(day);
      fill(root, { [`${cell}.Day`]: text(Show.day, day.id), ...signs(cell, extraState(info, day.id)) });
      if (thing) fill(root, { [`${cell}.Label`]: exactCount(thing), ...artIn(cell, thing) });
    });
  }

  static drawTime(root: RootOf<'SevenDaySginIn'>, info: SevenDaySignInInfo): void {
    const clock = `<img src='${uiPicture(Picture.clock)}' width='32' height='31'/>`;
    const left = game.Utilities.formatCountdownTwoUnits(nextDayIn(info));
    fill(root, { 'Main.Time': { visible: !isOpen(info) }, 'Main.Time.Label': `${clock} ${text(Show.newDayIn, left)}` });
  }

  static initTypeByA11y(info: SevenDaySignInInfo): FocusItem[] {
    if (isFinished(info)) return [entry('OverButton', spoken(Say.dailyPresents), spoken(Say.allDaysCollected))];
    const next = isOpen(info)
      ? spoken(Say.canBeCollected)
      : spoken(Say.nextPresentIn, game.Utilities.formatCountdownTwoUnits(nextDayIn(info)));
    const isExtra = extraDays().some(({ id }) => extraState(info, id) === 'ready');
    return [
      entry('BaseReward', spoken(Say.dailyPresents), ...(info.count < DAYS ? [next] : [])),
      entry('ExtraReward', spoken(Say.extraPresents), ...(isExtra ? [spoken(Say.canBeCollected)] : [])),
    ];
  }

  static initBaseRewardByA11y(info: SevenDaySignInInfo): FocusItem[] {
    return days().map((day) => {
      const words = {
        taken: [spoken(Say.collected)],
        ready: [spoken(Say.canBeCollected), spoken(Say.tapToCollect)],
        waits: [],
      };
      const said = [spoken(Say.day, day.id), amount(presentOf(day)), ...words[dayState(info, day.id)]];
      return { ...entry(`Button_Main_${day.id}`, ...said), data: day };
    });
  }

  static initExtraRewardByA11y(info: SevenDaySignInInfo): FocusItem[] {
    return extraDays().map((day, i) => {
      const words = { taken: [spoken(Say.collected)], ready: [spoken(Say.canBeCollected)], waits: [] };
      const said = [spoken(Say.extraPresentOfDay, day.id), amount(extraOf(day)), ...words[extraState(info, day.id)]];
      return { ...entry(`Button_Extra_${i + 1}`, ...said), data: day };
    });
  }
}
