import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { spoken } from '../../core/words.ts';
import { getListByArray } from '../../managers/items/itemLists.ts';
import type { OrdersTaskInfo } from '../../net/proto.gen.ts';

/** The task for the day's deliveries; undefined when all rewards were taken. */
export const taskRow = (task?: OrdersTaskInfo): Tables['OrdersEveryDayRewardCfg'] | undefined =>
  task && game.JsonTool.findRow('OrdersEveryDayRewardCfg', task.task_id);

export function taskRewards(task?: OrdersTaskInfo): readonly RewardEntry[] {
  const row = taskRow(task);
  return row ? getListByArray({ types: row.rewardType, ids: row.rewardId, counts: row.rewardCount }) : [];
}

export function isTaskReached(task?: OrdersTaskInfo): boolean {
  const row = taskRow(task);
  return !!row && !!task && task.finish_count >= row.finishCount;
}

/** Requests the reward of the day's deliveries, or refuses it if it is too early. Returns whether it was requested. */
export function collectTask(ctrl: PanelControl, task?: OrdersTaskInfo): boolean {
  const [reward] = taskRewards(task);
  if (isTaskReached(task)) game.SenderService.C2S_OrdersTaskReward();
  else ctrl.refuse('', reward ? [spoken(11511), ctrl.getTTS()].join(',') : '');
  if (!isTaskReached(task) && reward && !game.AccessHandler.isAccessibility) ctrl.openOver('Dialog', [5, [reward]]);
  return isTaskReached(task);
}
