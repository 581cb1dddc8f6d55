import { game } from '../../core/game.ts';
import { type Actions, Panel } from '../Panel.ts';
import type { Hearing } from '../shared/hear.ts';
import { VisitTaskListMethod } from './VisitTaskListMethod.ts';

/** Who is in town and would like something. */
export class VisitTaskListCtrl extends Panel {
  /** Coming back from a visitor it gets the focus that it had. */
  override onOpen(indexList?: readonly number[]): void {
    super.onOpen(indexList);
    if (this.#draw(indexList?.[1] ?? this.curIndex)) this.speakCurTTS();
  }

  /** Answers whether anybody is there. */
  #draw(focus: number): boolean {
    const visits = game.TaskManager.getVisitTaskList();
    if (!visits.length) this.back();
    else {
      VisitTaskListMethod.initUI(this.panel, visits);
      this.curButtonList = VisitTaskListMethod.initFirstListByA11y(visits);
      this.selectButton(Math.min(focus, visits.length - 1));
    }
    return visits.length > 0;
  }

  protected override readonly answers: Hearing = {
    S2C_pushVisitTaskInfo: () => void this.#draw(this.curIndex),
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  protected override readonly actions: Actions = {
    Button_List_1: (position: number) => {
      this.setButtonList();
      game.PanelManager.openPanel('VisitTask', position, this, [...this.indexList]);
    },
  };
}
