import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { VisitTaskListMethod } from './VisitTaskListMethod.ts';

/** The visitors in town with their wishes. */
export class VisitTaskListCtrl extends Panel<'VisitTaskList'> {
  /** After the return from a visitor, the focus is where it was. */
  override onOpen(indexList?: readonly number[]): void {
    super.onOpen(indexList);
    if (this.#draw(indexList?.[1] ?? this.curIndex)) this.speakCurTTS();
  }

  /** Draws the visitors. Returns whether there are any. */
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

  override readonly news: News = {
    List_1: {
      eye: (position: number) => due('visitor', position),
      ear: (position: number) =>
        due('visitor', position) &&
        (game.TaskManager.getVisitTaskInfo(position)?.HadPlot ? Say.allThere : Say.wantsToAsk),
    },
  };

  protected override readonly actions: Actions = {
    Button_List_1: (position: number) => {
      this.setButtonList();
      game.PanelManager.openPanel('VisitTask', position, this, [...this.indexList]);
    },
  };
}
