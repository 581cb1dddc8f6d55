import { game } from '../../core/game.ts';
import { Kind, State } from '../../rules/cycleTasks.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';

/** The type of story tasks that ask for things. The others ask for a talk. */
const DELIVERY = 30;

export function checkPlotTaskRedPoint(task?: number): boolean {
  const tasks = game.RoleManager.getPlotTaskInfo().filter((id) => task === undefined || id === task);
  return tasks.some((id) => {
    const row = game.JsonTool.findRow('PlotTaskCfg', id);
    return row !== undefined && (row.taskType !== DELIVERY || isAffordable(row));
  });
}

/** A visitor, or the one at this place, wants to talk, or the player has the things that the visitor asked for. */
export const checkVisitTaskRedPoint = (place?: number): boolean =>
  game.TaskManager.getVisitTaskList().some(({ HadPlot, value, table, positionId }) => {
    if (place !== undefined && place !== positionId) return false;
    if (!HadPlot || !table) return !HadPlot;
    return table.costType.length ? isAffordable(table) : value >= table.param1;
  });

const hasDone = (tasks: readonly { readonly taskState: number }[] = []): boolean =>
  tasks.some(({ taskState }) => taskState === State.Done);

/** Whether the reward of a task waits, or a chest for its points. */
const cycleRewards = {
  [Kind.Day]: () => {
    const day = game.TaskManager.getDayTaskInfo();
    const chests = game.JsonTool.findRow('CycleTaskEveryDayCfg', 1);
    return hasDone(day?.dayList) || hasDone(day?.dayRandomList) || hasChest(day, chests);
  },
  [Kind.Week]: () => {
    const week = game.TaskManager.getWeekTaskInfo();
    return hasDone(week?.weekList) || hasChest(week, game.JsonTool.findRow('CycleTaskEveryWeekCfg', 1));
  },
};

/** The rewards of the day or of the week; without a kind, of either. */
export function checkCycleTaskRedPoint(kind?: keyof typeof cycleRewards): boolean {
  if (!checkFunctionOpen(FEATURE.cycleTasks)) return false;
  return kind ? cycleRewards[kind]() : cycleRewards[Kind.Day]() || cycleRewards[Kind.Week]();
}

interface Chests {
  readonly activeInfo: { readonly value: number };
  readonly rewardRecord: readonly number[];
}

const hasChest = (tasks?: Chests, row?: { readonly activeNeedCount: readonly number[] }): boolean =>
  !!tasks &&
  !!row?.activeNeedCount.some((points) => tasks.activeInfo.value >= points && !tasks.rewardRecord.includes(points));
