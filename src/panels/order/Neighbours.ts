import { game } from '../../core/game.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { FocusItem } from '../../core/words.ts';
import { FavourReward, type OrderNpc } from '../../managers/orders/favour.ts';
import type { Actions, Hearing, Panel } from '../Panel.ts';
import { explain } from '../shared/explain.ts';
import { explanations, hasReward, type NeighbourReward, NeighboursMethod } from './NeighboursMethod.ts';

/** The neighbours who order, on a page over the order board: how well the player knows them, and what that brings. */
export class Neighbours {
  constructor(private readonly ctrl: Panel<'GoodsOrder'>) {}

  get isOpen(): boolean {
    return !!this.ctrl.panel.find('Relationship')?.visible;
  }

  /** The second level of the spoken list, while the page is open. */
  get entries(): FocusItem[] {
    return NeighboursMethod.initA11yList_NpcList(game.OrderManager.getOrderNpcListData());
  }

  readonly answers: Hearing = {
    S2C_OrdersNpcListMessage: () => {
      if (this.ctrl.isLate('C2S_GetNpcList')) return;
      this.draw();
      this.ctrl.enterAloud(2, 0);
    },
    S2C_OrdersNpcFavorReward: () => this.isOpen && this.draw(),
  };

  readonly actions: Actions = {
    NpcPageBtn: () => game.SenderService.C2S_GetNpcList(),
    Button_List_Item: (chosen: OrderNpc | NeighbourReward) => this.#collect(chosen),
    RelationshipBtn: () => explain(this.ctrl.panel, explanations.RelationshipBtn),
    OrderBtnnn: () => explain(this.ctrl.panel, explanations.OrderBtnnn),
    CountBtn: () => explain(this.ctrl.panel, explanations.CountBtn),
    CloseDialogBtn: () => fill(this.ctrl.panel, { Dialog: { visible: false } }),
    BackBtn: () => this.ctrl.backLastPage(),
  };

  draw(): void {
    NeighboursMethod.initNpcListInfoUI(this.ctrl.panel, game.OrderManager.getOrderNpcListData());
  }

  close(): void {
    fill(this.ctrl.panel, { Relationship: { visible: false }, Dialog: { visible: false } });
  }

  /** Requests a neighbour's rewards. In play by ear the neighbour is chosen, in play by sight one reward. */
  #collect(chosen: OrderNpc | NeighbourReward): void {
    const ask = (npc_id: number) => game.SenderService.C2S_OrdersNpcFavorReward({ npc_id });
    if ('row' in chosen) {
      if (chosen.status === FavourReward.Ready) ask(chosen.row.mainBodyId);
      else if (chosen.thing) this.ctrl.openOver('Dialog', [5, [chosen.thing]]);
    } else if (hasReward(chosen)) ask(chosen.npcId);
    else this.ctrl.speakCurTTS();
  }
}
