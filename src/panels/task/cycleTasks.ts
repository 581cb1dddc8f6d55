import { game } from '../../core/game.ts';
import { LAG } from '../../core/ServerTimeManager.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { ConditionResult } from '../../managers/role/conditionTexts.ts';
import type { CycleTaskInfo } from '../../managers/tasks/TaskManager.ts';
import { Kind, State } from '../../rules/cycleTasks.ts';
import { nextDay, nextWeek } from '../../rules/days.ts';
import { GOAL } from '../../rules/goals.ts';

export { Kind, State };

/** The pages: the tasks of the day and those of the week. */
export enum Page {
  Day = 1,
  Week = 2,
}

export interface CycleTask extends CycleTaskInfo {
  readonly type: Kind;
  /** A free place for another task. */
  readonly isAdd: boolean;
}

/** First the tasks whose reward waits, last the collected ones. */
const order = { [State.Done]: 0, [State.Open]: 1, [State.Taken]: 2 };

/** What decides about the place of a task in the list; each counts only if all before it are equal. */
const ranks = ({ isAdd, taskState, type, taskId }: CycleTask): number[] => [
  Number(isAdd),
  order[taskState as State],
  Number(type === Kind.Random),
  taskId,
];

function inOrder(one: CycleTask, other: CycleTask): number {
  const others = ranks(other);
  return ranks(one).reduce((found, rank, i) => found || rank - (others[i] ?? 0), 0);
}

const ofKind = (type: Kind, tasks: readonly CycleTaskInfo[] = []): CycleTask[] =>
  tasks.map((task) => ({ ...task, type, isAdd: false }));

const room: CycleTask = {
  taskIndex: 0,
  taskId: 0,
  progress: 0,
  taskState: State.Open,
  taskNeedValue: 0,
  type: Kind.Random,
  isAdd: true,
};

export const dayRow = (): Tables['CycleTaskEveryDayCfg'] | undefined =>
  game.JsonTool.getExcelData('CycleTaskEveryDayCfg', 1);

/** The tasks of a page in the order of the list. The page of the day ends with the free places. */
export function tasksOf(page: Page): CycleTask[] {
  if (page === Page.Week) return ofKind(Kind.Week, game.TaskManager.getWeekTaskInfo()?.weekList).sort(inOrder);
  const day = game.TaskManager.getDayTaskInfo();
  const more = (dayRow()?.everyDayAddNum ?? 0) - (day?.radomAddNum ?? 0);
  return [
    ...ofKind(Kind.Day, day?.dayList),
    ...ofKind(Kind.Random, day?.dayRandomList),
    ...Array<CycleTask>(Math.max(more, 0)).fill(room),
  ].sort(inOrder);
}

export const taskRow = ({ taskId }: CycleTask): Tables['CycleTaskCfg'] | undefined =>
  taskId ? game.JsonTool.getExcelData('CycleTaskCfg', taskId) : undefined;

/** The server sends the amounts of these goals. */
const toldByServer: readonly number[] = [GOAL.spentEnergy, GOAL.earnedCoins];

export function targetOf(task: CycleTask): number {
  const row = taskRow(task);
  return !row || toldByServer.includes(row.taskType) ? task.taskNeedValue : row.param1;
}

/** The missing condition of a task whose feature isn't open yet. */
export function lockOf(task: CycleTask): ConditionResult | undefined {
  const feature = taskRow(task)?.funcOpenId;
  const unmet = feature ? game.RoleManager.checkCondition(game.JsonTool.getExcelData('FunctionOpen', feature)) : null;
  return unmet && unmet !== true ? unmet : undefined;
}

export interface Chest {
  /** The points that open it. */
  readonly points: number;
  readonly dropId: number;
  readonly state: State;
}

export const pointsOf = (page: Page): number => recordOf(page)?.activeInfo.value ?? 0;

const recordOf = (page: Page) =>
  page === Page.Day ? game.TaskManager.getDayTaskInfo() : game.TaskManager.getWeekTaskInfo();

const pageRow = (page: Page) => (page === Page.Day ? dayRow() : game.JsonTool.getExcelData('CycleTaskEveryWeekCfg', 1));

export function chestsOf(page: Page): Chest[] {
  const row = pageRow(page);
  const stateOf = (points: number): State => {
    if (recordOf(page)?.rewardRecord.includes(points)) return State.Taken;
    return pointsOf(page) >= points ? State.Done : State.Open;
  };
  return (row?.activeNeedCount ?? []).map((points, i) => ({
    points,
    dropId: row?.activeRewardDropId[i] ?? 0,
    state: stateOf(points),
  }));
}

/** Whether the list of tasks leaves a reward out. */
export function isHidden(page: Page, kind: number, id: number): boolean {
  const row = pageRow(page);
  return !!row?.hideShowId.includes(id) && row.hideShowType.includes(kind);
}

/** Milliseconds until a page begins anew. */
export function renewedIn(page: Page): number {
  const now = game.ServerTimeManager.serverTime + LAG;
  return (page === Page.Day ? nextDay(now) : nextWeek(now)) - now;
}
