import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { FavourReward, type OrderNpc } from '../../managers/orders/favour.ts';
import { hasReward, type NeighbourReward } from './NeighboursMethod.ts';

const ask = (npc_id: number): void => game.SenderService.C2S_OrdersNpcFavorReward({ npc_id });

/** Requests a neighbour's rewards. In play by ear the neighbour is chosen, in play by sight one reward. */
export function collectFavour(ctrl: PanelControl, chosen: OrderNpc | NeighbourReward): void {
  if ('row' in chosen) {
    const { row, status, thing } = chosen;
    if (status === FavourReward.Ready) ask(row.mainBodyId);
    else if (thing) ctrl.openOver('Dialog', [5, [thing]]);
  } else if (!chosen.favorCount) ctrl.speakCurTTS();
  else if (hasReward(chosen)) ask(chosen.npcId);
}
