import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { buildingName, nameFor, nameOf, spoken } from '../../core/words.ts';
import { entriesOf } from '../../managers/items/prices.ts';
import type { MainTaskInfo } from '../../managers/role/RoleManager.ts';

type Task = Tables['MainTaskCfg'];

/** Names the thing of a task's value. `count` is the wanted amount. */
type Name = (id: number, count: number) => string;

const product: Name = (id, count) => {
  const row = game.JsonTool.getExcelData('ProductsCostCfg', id);
  return nameFor(count, row && game.JsonTool.getExcelData('ItemCfg', row.itemId));
};
const card: Name = (id) => nameOf(game.JsonTool.getExcelData('Card', id));
const story: Name = (id) => nameOf(game.JsonTool.getExcelData('PlotTaskCfg', id));

/** Values that are told by name, by the type of the task. */
const names: Readonly<Record<number, { readonly [K in 'param1' | 'param2' | 'param3']?: Name }>> = {
  15: { param2: buildingName },
  20: { param1: story },
  21: { param1: card },
  22: { param2: card },
  28: { param2: buildingName, param3: product },
  60: { param2: card },
  67: { param2: buildingName },
  71: { param3: buildingName },
};

/** Tasks of this type ask for things, and tell only those. */
const HAND_OVER = 30;

/** The values for the words of a task: the progress, and the things that it is about. */
export function taskValues(task: Task, progress: number | string): (number | string)[] {
  const values = (['param1', 'param2', 'param3'] as const).map(
    (param) => names[task.taskType]?.[param]?.(task[param], task.param1) ?? task[param],
  );
  return [progress, ...values];
}

/** The values for the words about the missing rest: the amount, and the thing. */
export function missingValues(task: Task, progress: number): (number | string)[] {
  const missing = task.param1 - progress;
  return taskValues({ ...task, param1: missing }, missing);
}

function goalWords(task: Task, progress: number): string {
  if (task.taskType !== HAND_OVER) return spoken(task.ttsDes, ...taskValues(task, progress));
  const things = entriesOf(task);
  return things.length ? spoken(task.ttsDes, game.ItemManager.getListTTSByItemList(things)) : '';
}

export function initMainTaskTTS(task: MainTaskInfo | null): string {
  if (!task?.MainTaskCfgData) return spoken(10425);
  if (task.finishFlag) return [spoken(10425), spoken(10574)].join(',');
  const state = game.TaskManager.isMainTaskFinish() ? [spoken(10426), spoken(10660)] : [spoken(10427)];
  return [spoken(10425), goalWords(task.MainTaskCfgData, task.currval), ...state].filter(Boolean).join(',');
}
