import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { soMany, spoken, text } from '../../core/words.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { OrderState, requestsADay } from '../../rules/orders.ts';
import { PRIVILEGE } from '../../rules/privileges.ts';
import { goodsOf } from './orders.ts';

export const getMaxHelpCount = (): number =>
  requestsADay(game.ActivityManager.getPrivilegeFuncInfo(PRIVILEGE.requests));

/** Today's requests that are left. Orders and loads count together. A privilege may have ended after its requests. */
export const helpsLeft = (): number => Math.max(0, getMaxHelpCount() - game.OrderManager.applyHelpCount);

/** Whether friends may be asked for help with an order. If not, the player is told. */
export function allowsHelp(ctrl: PanelControl, order?: OrderSlot): boolean {
  if (order?.state === OrderState.Asked) ctrl.refuse(text(Show.alreadyAsked), spoken(Say.alreadyAsked));
  else if (helpsLeft() <= 0) ctrl.refuse(text(Show.noHelpCallsLeft), spoken(Say.noHelpCallsLeft));
  else return true;
  return false;
}

/** Whether a friend has brought the goods, so that the order can only be collected. */
export const isHelped = (order?: OrderSlot): boolean => order?.state === OrderState.Helped;

/** The name of the friend who brought the goods. For old orders it is unknown. */
export const helperOf = (order?: OrderSlot): string => order?.helper || text(Show.somebody);

/** Tells who has brought what, once nothing else is being said; then the focused entry, if the focus has moved. */
export function tellHelp(ctrl: PanelControl, order: OrderSlot, hasMoved = false): void {
  const [goods] = goodsOf(order);
  const news = spoken(Say.helperBrought, helperOf(order), soMany(goods?.count, goods?.table));
  game.TTSManager.whenQuiet(ctrl, () => {
    if (!ctrl.isInFront) return;
    if (hasMoved || ctrl.isReplaced) ctrl.sayFirst(news);
    else game.TTSManager.TTSSpeak(news);
  });
}
