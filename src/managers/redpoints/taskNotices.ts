import { game } from '../../core/game.ts';
import { State } from '../../rules/cycleTasks.ts';
import { FEATURE } from '../../rules/features.ts';
import { GOAL } from '../../rules/goals.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';

export function checkPlotTaskRedPoint(task?: number): boolean {
  const tasks = game.RoleManager.getPlotTaskInfo().filter((id) => task === undefined || id === task);
  return tasks.some((id) => {
    const row = game.JsonTool.findRow('PlotTaskCfg', id);
    return row !== undefined && (row.taskType !== GOAL.handOver || isAffordable(row));
  });
}

/** A visitor, or the one at this place, wants to talk, or the player has the things that the visitor asked for. */
export const checkVisitTaskRedPoint = (place?: number): boolean =>
  game.TaskManager.getVisitTaskList().some(({ HadPlot, value, table, positionId }) => {
    if (place !== undefined && place !== positionId) return false;
    if (!HadPlot || !table) return !HadPlot;
    return table.costType.length ? isAffordable(table) : value >= table.param1;
  });

/** The reward of a task, or a chest for the points of the day or the week. */
export function checkCycleTaskRedPoint(): boolean {
  if (!checkFunctionOpen(FEATURE.cycleTasks)) return false;
  const day = game.TaskManager.getDayTaskInfo();
  const week = game.TaskManager.getWeekTaskInfo();
  const tasks = [...(day?.dayList ?? []), ...(day?.dayRandomList ?? []), ...(week?.weekList ?? [])];
  if (tasks.some(({ taskState }) => taskState === State.Done)) return true;
  return (
    hasChest(day, game.JsonTool.findRow('CycleTaskEveryDayCfg', 1)) ||
    hasChest(week, game.JsonTool.findRow('CycleTaskEveryWeekCfg', 1))
  );
}

interface Chests {
  readonly activeInfo: { readonly value: number };
  readonly rewardRecord: readonly number[];
}

const hasChest = (tasks?: Chests, row?: { readonly activeNeedCount: readonly number[] }): boolean =>
  !!tasks &&
  !!row?.activeNeedCount.some((points) => tasks.activeInfo.value >= points && !tasks.rewardRecord.includes(points));
