import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { nameOf, spoken, text } from '../../core/words.ts';
import { priceOf } from '../../managers/items/prices.ts';
import { type Actions, type Hearing, type News, Panel } from '../Panel.ts';

import { CycleTaskMethod, cycleTaskEntries, dueEntry, nameOfPage } from './CycleTaskMethod.ts';
import * as cycle from './cycleTasks.ts';
import { type Chest, type CycleTask, Kind, Page, State } from './cycleTasks.ts';

const SHAKE_TASK = 'CycleTask_Shake';
const SHAKE_TIME = 3000;

/** The tasks of the day and of the week, with their chests. */
export class CycleTaskCtrl extends Panel<'CycleTask'> {
  protected override readonly found = {
    info1Button: 'TimeBtn',
    info2Button: 'RewardBtn',
    info3Button: 'ReturnBtn',
    Button_List_1_1: 'Button_List_1',
  };
  protected override readonly follows = { AddBtn: 'Main.List_1', Button_List_1: 'Main.List_1' };

  curTaskType = Page.Day;

  override rehearse(): void {
    CycleTaskMethod.initUI(this.panel, this.curTaskType);
  }

  /** Opens with a page, or with an empty list. After another panel there are no new arguments. */
  override onOpen(openArgs?: readonly [page?: Page]): void {
    super.onOpen(openArgs);
    const [page] = openArgs ?? [];
    if (page) this.curTaskType = page;
    const due = dueEntry(this.curTaskType);
    this.#draw(openArgs ? due : this.curIndex);
    if (openArgs) this.panel.find('Main.List_1').scrollTo(0);
    if (page && !due) game.TTSManager.TTSSpeak(spoken(Say.tasksOfPage, nameOfPage(page)));
    else this.speakCurTTS();
  }

  protected override closed(): void {
    this.curTaskType = Page.Day;
  }

  #draw(focus = 0): void {
    CycleTaskMethod.initUI(this.panel, this.curTaskType);
    this.curButtonList = cycleTaskEntries(this.curTaskType);
    this.selectButton(focus);
    this.everySecond(() => CycleTaskMethod.drawTime(this.panel, this.curTaskType));
    game.TimerManager.addInterval(this.own(SHAKE_TASK), SHAKE_TIME, () => CycleTaskMethod.shakeChests(this.panel));
  }

  /** Progress leaves the focus on its task, which may have moved up. */
  #refresh(): void {
    const task: CycleTask | undefined = this.curButtonList[this.curIndex]?.data;
    this.#draw(this.curIndex);
    this.selectButton(this.curButtonList.findIndex(({ data }) => task && data?.taskId === task.taskId));
  }

  /** After each reward the next one has the focus, unless the player has gone on by ear. */
  #collected(): void {
    if (this.hasGoneOn) return this.#refresh();
    this.#draw(dueEntry(this.curTaskType));
    this.speakCurTTS();
  }

  protected override readonly answers: Hearing = {
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
    // The tasks also come after each break of the connection.
    S2C_PushCycleDayTaskInfo: () => this.openAnew(),
    S2C_PushCycleWeekTaskInfo: () => this.openAnew(),
    S2C_UpdateCycleTaskInfo: () => this.#refresh(),
    S2C_ReceiveCycleTaskActiveReward: () => this.#collected(),
    S2C_ReceiveCycleTaskReward: () => this.#collected(),
    S2C_AddRandomCycleTask: () => {
      this.#draw();
      game.TTSManager.publicTTS(Say.newTaskHere);
    },
  };

  get #otherPage(): Page {
    return this.curTaskType === Page.Day ? Page.Week : Page.Day;
  }

  override readonly news: News = {
    'Main.ReturnBtn': () => dueEntry(this.#otherPage) > 0 && Say.rewardToCollect,
  };

  protected override readonly actions: Actions = {
    Button_List_1: (task: CycleTask) => this.#collect(task),
    Button_List_2: this.showThing,
    // In play by sight a closed chest shows its contents.
    Button_List_3: ({ state, dropId }: Chest) => {
      if (state === State.Done || game.AccessHandler.isAccessibility) this.#openChests();
      else this.openOver('ContainDialog', [dropId]);
    },
    RewardBtn: () => this.#openChests(),
    AddBtn: () => this.#add(),
    ReturnBtn: () => game.PanelManager.openPanel('CycleTask', [this.#otherPage], this),
  };

  #collect(task: CycleTask): void {
    const { type: task_type, taskId: task_id, taskState } = task;
    if (taskState === State.Done) return game.SenderService.C2S_ReceiveCycleTaskReward({ task_type, task_id });
    if (taskState === State.Taken) return this.speakCurTTS();
    const lock = cycle.lockOf(task);
    const row = cycle.taskRow(task);
    if (lock) this.refuse(lock.text, lock.tts);
    else if (row) this.refuse(text(row.errorTextId), spoken(row.errorTtsId));
  }

  #openChests(): void {
    const chests = cycle.chestsOf(this.curTaskType);
    const task_type = this.curTaskType === Page.Day ? Kind.Day : Kind.Week;
    if (chests.some(({ state }) => state === State.Done))
      game.SenderService.C2S_ReceiveCycleTaskActiveReward({ task_type });
    else this.refuse('', spoken(chests.at(-1)?.state === State.Taken ? Say.allChestsOpened : Say.noChestReady));
  }

  #add(): void {
    const row = cycle.dayRow();
    const missing = row ? game.ItemManager.checkConsumeItem(priceOf(row)).map(({ table }) => `${nameOf(table)},`) : [];
    if (missing.length)
      this.refuse(text(Show.notEnoughOf, missing.join('')), spoken(Say.notEnoughOf, missing.join('')));
    else game.SenderService.C2S_AddRandomCycleTask();
  }
}
