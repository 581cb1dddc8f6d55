import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { errorText } from '../../core/words.ts';

const GONE = 203;

/** Whether the order, load or bounty that the player saw still exists. If not, they are told. */
export function allowsOrder(ctrl: PanelControl, seqId: number): boolean {
  const isThere = game.OrderManager.isAsked(seqId);
  if (!isThere) ctrl.refuse(errorText(GONE));
  return isThere;
}
