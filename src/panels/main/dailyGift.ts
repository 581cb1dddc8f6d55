import { game } from '../../core/game.ts';
import { ControlConfig } from '../../core/PanelConfig.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** Offers what the privilege cards bring today, unless it was taken. */
export function offerGift(main: MainUICtrl): void {
  // Its screen may still be on its way; the next main screen finds it.
  if (!ControlConfig.PrivilegeDaily) return;
  main.giftTime = game.ServerTimeManager.serverTime;
  if (game.ActivityManager.getPrivilegeReceiveList().length) main.open('PrivilegeDaily', [true]);
}

/** Players who come, or who play past midnight, find it once on the main screen. The guide comes first. */
export function offerGiftOfDay(main: MainUICtrl): void {
  if (!game.RookieManager.isRookie() && game.Utilities.isCrossDay(main.giftTime)) offerGift(main);
}
