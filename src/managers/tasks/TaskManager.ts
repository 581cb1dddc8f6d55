import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';
import { spoken } from '../../core/words.ts';
import { clock } from '../../engine/index.ts';
import type { Heard } from '../../net/heard.ts';
import {
  type ActiveInfo,
  type CycleTaskInfo as CycleTaskMessage,
  S2CMsgDefine,
  type visitask,
} from '../../net/proto.gen.ts';
import { isHouse } from '../../rules/buildingKinds.ts';
import { DAY_POINTS, Kind, type State, WEEK_POINTS } from '../../rules/cycleTasks.ts';
import { FIRST_TASK, GOAL } from '../../rules/goals.ts';
import { hideBanner, showBanner } from './finishBanner.ts';
import { showVisitors } from './visitorFigures.ts';

/** A task of the day or the week. */
const task = (message: CycleTaskMessage) => ({
  taskIndex: message.task_index,
  taskId: message.task_id,
  progress: message.task_progress,
  taskState: message.task_state as State,
  taskNeedValue: message.task_need_value,
});

/** The wish of a visitor in the town. */
const wish = ({ id, plot, value, pos, taskType }: visitask) => ({
  id,
  /** The opening talk was heard. */
  HadPlot: plot,
  value,
  positionId: pos,
  taskType,
  table: game.JsonTool.getExcelData('VisitTaskCfg', id),
});

export type CycleTaskInfo = Readonly<ReturnType<typeof task>>;
export type VisitTaskInfo = Readonly<ReturnType<typeof wish>>;

export interface DayTaskInfo {
  dayList: CycleTaskInfo[];
  dayRandomList: CycleTaskInfo[];
  /** Random tasks added today. */
  radomAddNum: number;
  /** Today's activity points. */
  activeInfo: ActiveInfo;
  /** Points whose chest was taken. */
  rewardRecord: number[];
}

export interface WeekTaskInfo {
  weekList: CycleTaskInfo[];
  activeInfo: ActiveInfo;
  rewardRecord: number[];
}

/** Finished tasks may open panels. The news of them waits these milliseconds, and until their words were heard. */
const PAUSE = 300;

/** News that were cut off within these milliseconds are said again. */
const UNHEARD = 500;

const points = (message: ActiveInfo | null): ActiveInfo => message ?? { id: 0, value: 0 };

/** Keeps the tasks of the day, of the week and of the town's visitors. */
export class TaskManager {
  #day?: DayTaskInfo;
  #week?: WeekTaskInfo;
  #visits: VisitTaskInfo[] = [];

  updateDayTaskInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushCycleDayTaskInfo)
      this.#day = {
        dayList: record.day_task_list.map(task),
        dayRandomList: record.day_random_task_list.map(task),
        radomAddNum: record.random_task_add_num,
        activeInfo: points(record.active_info),
        rewardRecord: record.day_active_reward_record,
      };
    if (id === S2CMsgDefine.S2C_AddRandomCycleTask && this.#day) {
      this.#day.radomAddNum = record.random_task_add_num;
      if (record.task_info) this.#day.dayRandomList.push(task(record.task_info));
    }
  }

  updateWeekTaskInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_PushCycleWeekTaskInfo)
      this.#week = {
        weekList: record.week_task_list.map(task),
        activeInfo: points(record.active_info),
        rewardRecord: record.week_active_reward_record,
      };
  }

  updateCycleTaskInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_UpdateCycleTaskInfo) this.#replace(record.task_type, record.task_info_list);
    if (id === S2CMsgDefine.S2C_ReceiveCycleTaskReward && record.task_info)
      this.#replace(record.task_type, [record.task_info]);
    if (id === S2CMsgDefine.S2C_ReceiveCycleTaskActiveReward) {
      const tasks = record.task_type === Kind.Week ? this.#week : this.#day;
      if (tasks) tasks.rewardRecord = record.active_reward_record;
    }
  }

  updateTaskActiveInfo(...[record, id]: Heard): void {
    if (id !== S2CMsgDefine.S2C_PushCycleTaskActive || !record.active_info) return;
    if (record.active_info.id === DAY_POINTS && this.#day) this.#day.activeInfo = record.active_info;
    if (record.active_info.id === WEEK_POINTS && this.#week) this.#week.activeInfo = record.active_info;
  }

  updateTaskInfo(...[record, id]: Heard): void {
    if (id === S2CMsgDefine.S2C_pushVisitTaskInfo) this.#visits = record.task_list.map(wish);
    this.initTaskNpcList();
  }

  /** Nothing until the server has sent the data. */
  readonly getDayTaskInfo = () => this.#day;
  readonly getWeekTaskInfo = () => this.#week;
  readonly getVisitTaskList = () => [...this.#visits];

  /** A copy of the task of the visitor at a place. */
  getVisitTaskInfo(positionId: number): VisitTaskInfo | null {
    const visit = this.#visits.find((visit) => visit.positionId === positionId);
    return visit ? { ...visit } : null;
  }

  /** Brings the town's visitors up to date. */
  initTaskNpcList(): void {
    showVisitors((place) => this.getVisitTaskInfo(place));
  }

  // ---- the main task, whose record the role keeps ----

  /** The player has done what the main task asks for, and can hand it in. */
  isMainTaskFinish(): boolean {
    const main = game.RoleManager.getMainTaskInfo();
    return !!main?.MainTaskCfgData && main.currval >= main.MainTaskCfgData.param1;
  }

  /** Announces once that the main task is done. */
  handleMainTaskFinish(): void {
    const main = game.RoleManager.getMainTaskInfo();
    // The first task is done from the start, so there is nothing to announce.
    if (!main?.MainTaskCfgData?.isFinishTips || main.status || main.currTaskId === FIRST_TASK) return;
    if (game.RookieManager.isRookie()) return;
    if (!this.isMainTaskFinish()) return hideBanner();
    this.#showFinish();
    clock.after(PAUSE, () => this.#tellFinish());
    game.SenderService.C2S_MainTask_SetStatus();
  }

  /** Players in the middle of something see it afterwards, such as the work whose recipe the task asks for. */
  #showFinish(): void {
    if (game.PanelManager.curCtrl?.isSteady) clock.after(PAUSE, () => this.#showFinish());
    else if (this.isMainTaskFinish()) showBanner();
  }

  /** Whether words would disturb the player, or be cut off by an answer that is on its way. */
  get #isBusy(): boolean {
    return !!game.PanelManager.curCtrl?.isSteady || game.WebSocketManager.isWaiting;
  }

  /** The same for the ear. */
  #tellFinish(): void {
    if (this.#isBusy) clock.after(PAUSE, () => this.#tellFinish());
    else game.TTSManager.whenQuiet(this, () => this.#sayFinish());
  }

  #sayFinish(): void {
    const { curCtrl } = game.PanelManager;
    // The player may have handed it in meanwhile, or has just come home and heard of it.
    if (!this.isMainTaskFinish() || game.TTSManager.isLast(spoken(Say.taskDoneSwipeLeft))) return;
    if (this.#isBusy) return this.#tellFinish();
    const start = clock.now;
    const isBeside = curCtrl?.name === 'MainUI' && curCtrl.curLevel === 1;
    game.TTSManager.publicTTS(isBeside ? Say.taskDoneSwipeToIt : Say.taskDoneSwipeDown, (end) => {
      if (end !== undefined) game.PanelManager.curCtrl?.speakCurTTS();
      else if (clock.now - start < UNHEARD) this.#tellFinish();
    });
  }

  /** Tells the server that the player has the building at which the main task asks the player to look. */
  handleViewBuilding(): void {
    const main = game.RoleManager.getMainTaskInfo();
    if (main?.MainTaskCfgData?.taskType !== GOAL.lookAtBuilding || main.currval !== 0) return;
    const building = game.SceneManager.getBuildingDataById(main.MainTaskCfgData.param2);
    if (building && isHouse(building.table))
      game.SenderService.C2S_ViewBuildingInfo({ building_id: building.buildingId });
  }

  clearAll(): void {
    this.#visits = [];
  }

  /** Puts each task in the place of the one with its index. */
  #replace(type: number, changed: readonly CycleTaskMessage[]): void {
    const lists = {
      [Kind.Day]: this.#day?.dayList,
      [Kind.Random]: this.#day?.dayRandomList,
      [Kind.Week]: this.#week?.weekList,
    };
    const list = lists[type as Kind] ?? [];
    for (const message of changed) {
      const place = list.findIndex(({ taskIndex }) => taskIndex === message.task_index);
      if (place >= 0) list[place] = task(message);
    }
  }
}
