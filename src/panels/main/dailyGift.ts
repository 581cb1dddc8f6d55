import { game } from '../../core/game.ts';
import { ControlConfig } from '../../core/PanelConfig.ts';
import type { MainUICtrl } from './MainUICtrl.ts';

/** Offers today's gift of the privilege cards, unless it was taken. */
export function offerGift(main: MainUICtrl): void {
  // The panel isn't loaded yet. The gift is offered on the next main screen.
  if (!ControlConfig.PrivilegeDaily) return;
  main.giftTime = game.ServerTimeManager.serverTime;
  if (game.ActivityManager.getPrivilegeReceiveList().length) main.open('PrivilegeDaily', [true]);
}

/** Offers it once a day on the main screen, also to players who play past midnight. The guide comes first. */
export function offerGiftOfDay(main: MainUICtrl): void {
  if (!game.RookieManager.isRookie() && game.Utilities.isCrossDay(main.giftTime)) offerGift(main);
}
