import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { soMany, spoken, text } from '../../core/words.ts';
import type { OrderSlot } from '../../managers/orders/OrderManager.ts';
import { OrderState } from '../../rules/orders.ts';
import { wantedBy } from './goodsSlots.ts';

/** Somebody has brought the goods, and it can only be collected. */
export const isHelped = (order?: OrderSlot): boolean => order?.state === OrderState.Helped;

/** Who has brought the goods of an order. Of old help nobody knows it any more. */
export const helperOf = (order?: OrderSlot): string => order?.helper || text(72130);

/** Says who has just brought what, as soon as nothing else is being said, and where the player is if that has moved them. */
export function tellHelp(ctrl: PanelControl, order: OrderSlot, hasMoved = false): void {
  const [goods] = order.orderTable ? wantedBy(order.orderTable) : [];
  const news = spoken(72070, helperOf(order), soMany(goods?.count, goods?.table));
  game.TTSManager.whenQuiet(ctrl, () => {
    if (game.PanelManager.curCtrl !== ctrl) return;
    if (hasMoved || ctrl.isReplaced) ctrl.firstTTS([news, ctrl.getTTS()].join(','));
    else game.TTSManager.TTSSpeak(news);
  });
}
