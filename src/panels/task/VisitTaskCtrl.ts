import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import { isWithin, type Node } from '../../engine/index.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { asOwned } from '../shared/thing.ts';
import { type Visit, VisitTaskMethod, wantsThings } from './VisitTaskMethod.ts';

/** The wish of a visitor. */
export class VisitTaskCtrl extends Panel<'VisitTask'> {
  /** The visitor's place in town, from 1. */
  positionId = 0;
  /** Whom the panel shows. Somebody else may come to the same place. */
  #shown?: number;

  override onOpen(position: number = this.positionId): void {
    super.onOpen(position);
    this.positionId = position;
    const visit = this.#visit;
    // The visitor has left meanwhile.
    if (!visit) return this.back();
    this.#shown = visit.table.id;
    VisitTaskMethod.initUI(this.panel, visit);
    if (!visit.HadPlot) game.SenderService.C2S_VisitTask_SetPlot({ pos: position });
    if (!visit.HadPlot && visit.table.startPlot) return this.#play(visit.table.startPlot);
    this.curButtonList = VisitTaskMethod.initFirstListByA11y(visit);
    this.selectButton(0);
    this.speakCurTTS();
  }

  get #visit(): Visit | undefined {
    const visit = game.TaskManager.getVisitTaskInfo(this.positionId);
    return visit?.table && (visit as Visit);
  }

  /** Plays a story, after which the panel opens again. */
  #play(dialogId: number, callback?: () => void): void {
    game.PanelManager.openPanel('PlotDialog', { dialogId, callback }, this);
  }

  /**
   * The visitor may leave, or get the things only now because the connection is slow. The panel below says the thanks.
   */
  protected override readonly answers: Hearing = {
    S2C_pushVisitTaskInfo: () => {
      if (this.#visit?.table.id === this.#shown) return;
      this.#shown = undefined;
      if (!this.isAsked) return this.back();
      game.TipsManager.showTip(Show.visitorLeaves);
      game.TTSManager.lockTTS(Say.visitorLeaves, () => this.back());
    },
  };

  protected override readonly actions: Actions = {
    ConfirmBtn: () => this.#finish(),
    GiveUpBtn: () => {
      const seen = { pos: this.positionId, id: this.#visit?.table.id };
      const giveUp = () => {
        this.isAsked = true;
        game.SenderService.C2S_VisitTask_GiveUp(seen);
      };
      this.openOver('Dialog', [1, [text(Show.confirmSayNo), text(Show.visitorWillLeave)], giveUp]);
    },
    Button_List_1: this.showThing,
    Button_List_2: (thing) => this.showThing(asOwned(thing)),
  };

  #finish(): void {
    const visit = this.#visit;
    if (!visit || !this.#isDone(visit)) return;
    const seen = { pos: this.positionId, id: visit.table.id };
    const finish = () => this.backFor(() => game.SenderService.C2S_VisitTask_Finish(seen));
    if (visit.table.endPlot) this.#play(visit.table.endPlot, finish);
    else finish();
  }

  /** Whether the wish is fulfilled. If not, the player is told what is missing. */
  #isDone(visit: Visit): boolean {
    const { value, table } = visit;
    const missing = game.ItemManager.checkConsumeItem(priceOf(table)).map(({ table }) => `${nameOf(table)},`);
    if (missing.length) this.refuse(text(table.errortextId), spoken(Say.notEnoughOf, missing.join('')));
    else if (!wantsThings(visit) && value < table.param1)
      this.refuse(text(table.errortextId), spoken(table.errorttsId, table.param1 - value));
    else return true;
    return false;
  }

  /** All nodes of the visitor belong to one entry. */
  protected override entryAt(node: Node): string {
    return isWithin(node, 'Dialog') && node.name !== 'GiveUpBtn' ? 'ConfirmBtn' : node.name;
  }
}
