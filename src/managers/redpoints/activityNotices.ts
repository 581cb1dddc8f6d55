import { game } from '../../core/game.ts';
import { State } from '../../rules/cycleTasks.ts';
import { mealIn } from '../../rules/energy.ts';
import { FEATURE } from '../../rules/features.ts';
import { DAYS, isDue } from '../../rules/signIn.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import { checkEnergyFullRedPoint } from './roleNotices.ts';

export const checktTotalChargeRedPoint = (): boolean => game.ActivityManager.checkReceiveReward4Charge();
/** No page offers rewards for spending yet. */
export const checkTotalCostReadPoint = (): boolean => false;

/** A meal is for who has spent some energy. */
export const isMealReady = (): boolean =>
  checkFunctionOpen(FEATURE.meals) &&
  !checkEnergyFullRedPoint() &&
  mealIn(game.RoleManager.getRoleInfo().receiveEnergyTime, game.ServerTimeManager.serverTime) < 0;

export const isBountyOver = (): boolean =>
  checkFunctionOpen(FEATURE.bounties) && game.OrderManager.hasBountyOrderFinish();

export const canStartBounty = (): boolean =>
  checkFunctionOpen(FEATURE.bounties) && game.OrderManager.hasBountyOrderTimes();

export const checkOutDoorsRedPoint = (): boolean => isMealReady() || isBountyOver() || canStartBounty();

export function checkSevenDaySignRedPoint(): boolean {
  const signIn = game.ActivityManager.getSevenDaySignInInfo();
  if (!signIn || !checkFunctionOpen(FEATURE.signIn)) return false;
  const { count, lastTime, extraReward } = signIn;
  if (count < DAYS && isDue(lastTime, game.ServerTimeManager.serverTime)) return true;
  const extraDays = game.JsonTool.getExcelData('SignInSeven').filter((day) => day.extraReward);
  return extraDays.some(({ id: day }) => count >= day && !extraReward.includes(day));
}

export const checkWonderfulActivityRedPoint = (): boolean => !game.RedPointManager.openActivityList;

/** The reward of a task, or a chest for the points of the day or the week. */
export function checkCycleTaskRedPoint(): boolean {
  if (!checkFunctionOpen(FEATURE.cycleTasks)) return false;
  const day = game.TaskManager.getDayTaskInfo();
  const week = game.TaskManager.getWeekTaskInfo();
  const tasks = [...(day?.dayList ?? []), ...(day?.dayRandomList ?? []), ...(week?.weekList ?? [])];
  if (tasks.some(({ taskState }) => taskState === State.Done)) return true;
  return (
    hasChest(day, game.JsonTool.findRow('CycleTaskEveryDayCfg', 1)) ||
    hasChest(week, game.JsonTool.findRow('CycleTaskEveryWeekCfg', 1))
  );
}

interface Chests {
  readonly activeInfo: { readonly value: number };
  readonly rewardRecord: readonly number[];
}

const hasChest = (tasks?: Chests, row?: { readonly activeNeedCount: readonly number[] }): boolean =>
  !!tasks &&
  !!row?.activeNeedCount.some((points) => tasks.activeInfo.value >= points && !tasks.rewardRecord.includes(points));
