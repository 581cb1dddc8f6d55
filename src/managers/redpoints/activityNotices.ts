import { game } from '../../core/game.ts';
import { mealIn } from '../../rules/energy.ts';
import { checkFunctionOpen } from '../role/reach.ts';

/** The features in "FunctionOpen". */
const SIGN_IN = 49;
const OUTDOOR_MEAL = 52;
const BOUNTY_TASKS = 53;
const CYCLE_TASKS = 60;

const SIGN_IN_DAYS = 7;
/** The days of the sign-in that bring something extra. */
const extraDays = [3, 5, 7];

export const checktTotalChargeRedPoint = (): boolean => game.ActivityManager.checkReceiveReward4Charge();
/** There is no page yet on which the player could take a reward for spending. */
export const checkTotalCostReadPoint = (): boolean => false;

/** A meal, or bounty tasks that have ended or can be started. */
export function checkOutDoorsRedPoint(): boolean {
  const lastMeal = game.RoleManager.getRoleInfo().receiveEnergyTime;
  if (checkFunctionOpen(OUTDOOR_MEAL) && mealIn(lastMeal, game.ServerTimeManager.serverTime) < 0) return true;
  const orders = game.OrderManager;
  return checkFunctionOpen(BOUNTY_TASKS) && (orders.hasBountyOrderFinish() || orders.hasBountyOrderTimes());
}

export function checkSevenDaySignRedPoint(): boolean {
  const signIn = game.ActivityManager.getSevenDaySignInInfo();
  if (!signIn || !checkFunctionOpen(SIGN_IN)) return false;
  const { count, lastTime, extraReward } = signIn;
  const isDue = count < SIGN_IN_DAYS && (!lastTime || game.Utilities.isCrossDay(lastTime));
  return isDue || extraDays.some((day) => count >= day && !extraReward.includes(day));
}

export const checkWonderfulActivityRedPoint = (): boolean => !game.RedPointManager.openActivityList;

/** The reward of a task, or a chest for the points of the day or the week. */
export function checkCycleTaskRedPoint(): boolean {
  if (!checkFunctionOpen(CYCLE_TASKS)) return false;
  const day = game.TaskManager.getDayTaskInfo();
  const week = game.TaskManager.getWeekTaskInfo();
  const tasks = [...(day?.dayList ?? []), ...(day?.dayRandomList ?? []), ...(week?.weekList ?? [])];
  if (tasks.some(({ taskState }) => taskState === 1)) return true;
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
