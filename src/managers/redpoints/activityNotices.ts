import { game } from '../../core/game.ts';
import { mealIn } from '../../rules/energy.ts';
import { FEATURE } from '../../rules/features.ts';
import { DAYS, isDue } from '../../rules/signIn.ts';
import { checkFunctionOpen } from '../role/reach.ts';
import { canStartBounty, isBountyOver } from './orderNotices.ts';
import { checkEnergyFullRedPoint } from './roleNotices.ts';

export const checktTotalChargeRedPoint = (): boolean => game.ActivityManager.checkReceiveReward4Charge();
/** No page offers rewards for spending yet. */
export const checkTotalCostReadPoint = (): boolean => false;

/** A meal is for who has spent some energy. */
export const isMealReady = (): boolean =>
  checkFunctionOpen(FEATURE.meals) &&
  !checkEnergyFullRedPoint() &&
  mealIn(game.RoleManager.getRoleInfo().receiveEnergyTime, game.ServerTimeManager.serverTime) < 0;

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
