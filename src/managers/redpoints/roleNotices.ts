import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { isAffordable } from '../role/reach.ts';

const rewarded = rowsBy((row: Tables['RoleLevelCfg']) => row.levelReward > 0);

/** The type of story tasks that ask for things. The others ask for a talk. */
const DELIVERY = 30;

export const checkRoleImageRedPoint = (id?: number): boolean => game.RedPointManager.unseen.has('roleImageList', id);

export const checkRoleHeadRedPoint = (id?: number): boolean => game.RedPointManager.unseen.has('roleHeadList', id);

export const checkRoleHeadFrameRedPoint = (id?: number): boolean =>
  game.RedPointManager.unseen.has('roleHeadFrameList', id);

export const checkChatBubbleRedPoint = (id?: number): boolean => game.RedPointManager.unseen.has('chatBubbleList', id);

/** Rewards are taken in any order; without a level, the first one that is left counts. */
export function checkLevelRewardRedPoint(level?: number): boolean {
  const taken = new Set(game.RoleManager.getLevelRewardRecord());
  const rows = level === undefined ? rewarded(game.JsonTool.getExcelData('RoleLevelCfg'), true) : [{ level }];
  const next = rows.find((row) => !taken.has(row.level));
  return next !== undefined && game.RoleManager.getLevel() >= next.level;
}

export const checkLevelBreakthroughRedPoint = (): boolean =>
  game.RoleManager.getBigLevelCondition().every(({ state }) => state);

export function checkPlotTaskRedPoint(task?: number): boolean {
  const tasks = game.RoleManager.getPlotTaskInfo().filter((id) => task === undefined || id === task);
  return tasks.some((id) => {
    const row = game.JsonTool.findRow('PlotTaskCfg', id);
    return row !== undefined && (row.taskType !== DELIVERY || isAffordable(row));
  });
}

/** A visitor wants to talk, or the player has the things that a visitor asked for. */
export const checkVisitTaskRedPoint = (): boolean =>
  game.TaskManager.getVisitTaskList().some(({ HadPlot, value, table }) => {
    if (!HadPlot || !table) return !HadPlot;
    return table.costType.length ? isAffordable(table) : value >= table.param1;
  });

export function checkEnergyFullRedPoint(): boolean {
  const row = game.JsonTool.findRow('RoleLevelCfg', game.RoleManager.getLevel());
  return row !== undefined && game.RoleManager.getEnergy() >= row.energyMax;
}
