import { game } from '../../core/game.ts';
import { MOVING } from '../../core/words.ts';
import { clock, type Node } from '../../engine/index.ts';
import { due } from '../../managers/redpoints/news.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';
import { refuseForNow } from '../shared/waiting.ts';
import { type StoryTask, TaskListMethod } from './TaskListMethod.ts';

/** The story tasks. */
export class TaskListCtrl extends Panel<'TaskList'> {
  lastSelectIndex = 0;
  /** The time at which another story took the place of a finished one. */
  #ledOn = Number.NEGATIVE_INFINITY;

  /** `isNew`: the player comes from the main screen, and not back from a story. */
  override onOpen(isNew?: boolean): void {
    super.onOpen(isNew);
    if (isNew) this.lastSelectIndex = 0;
    if (this.isBack) this.#showAgain();
    else this.#show(0, isNew ? 0 : undefined);
  }

  get #tasks(): StoryTask[] {
    return game.RoleManager.getPlotTaskInfo().flatMap((id) => game.JsonTool.getExcelData('PlotTaskCfg', id) ?? []);
  }

  /** Shows the tasks with the details of one; `lit` is the highlighted one. */
  #show(index: number, lit?: number): void {
    const tasks = this.#tasks;
    const task = tasks[index];
    if (!task) return this.back();
    TaskListMethod.initUI(this.panel, tasks, lit);
    TaskListMethod.initDetailUI(this.panel, task);
    this.curButtonList = TaskListMethod.initFirstListByA11y(tasks);
    this.selectButton(index);
    this.#speak();
  }

  #speak(): void {
    this.firstTTS(undefined, ...MOVING);
  }

  /** The answer about a finished story may be lost. */
  #showAgain(): void {
    const index = Math.min(this.curIndex, this.#tasks.length - 1);
    this.#show(index, index);
  }

  override renew(): void {
    this.silently(() => this.#showAgain());
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    S2C_FinishPlotTask: () => {
      this.#ledOn = clock.steady;
      this.lastSelectIndex = Math.max(0, Math.min(this.lastSelectIndex, this.#tasks.length - 1));
      this.#show(this.lastSelectIndex, this.lastSelectIndex);
    },
  };

  override readonly news: News = {
    List_Task: (id: number) => due('story', id),
  };

  protected override readonly actions: Actions = {
    Button_List_Task: (id: number) => {
      this.lastSelectIndex = this.#tasks.findIndex((task) => task.id === id);
      this.#show(this.lastSelectIndex, this.lastSelectIndex);
    },
    SureButton: () => this.#start(),
  };

  #start(): void {
    // The list still shows the story that has just ended, until the server has answered.
    if (game.WebSocketManager.awaits('C2S_FinishPlotTask')) return refuseForNow(this);
    // The player hasn't seen yet that it shows another one now.
    if (this.isMeantBefore(this.#ledOn)) return this.refuse('');
    this.lastSelectIndex = this.curIndex;
    const task = this.#tasks[this.curIndex];
    if (!task) return;
    const { id: taskId, dialogueId: dialogId, param } = task;
    const callback = (_: number, option: number) =>
      game.SenderService.C2S_FinishPlotTask({ taskId, selectId: param[option] });
    game.PanelManager.openPanel('PlotDialog', { dialogId, taskInfo: task, callback }, this);
  }

  /** The finger finds the tasks, and the card, which belongs to the focused task. */
  override focusFound(node: Node, name = node.name): void {
    const isCard = ['SureButton', 'Bg_3'].includes(name) || (!name && node.parentNode?.name === 'Bg');
    if (!isCard) return super.focusFound(node, name === 'Button_List_Task' ? 'SureButton' : name);
    this.#speak();
    this.addAccessibilityBorder(node);
  }
}
