import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { MailInfo } from '../../net/proto.gen.ts';
import { FEATURE } from '../../rules/features.ts';
import { WORSHIPS } from '../../rules/ranks.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { checkFunctionOpen, isAffordable } from '../role/reach.ts';
import type { UnseenList } from './unseen.ts';

const rewarded = rowsBy((row: Tables['RoleLevelCfg']) => row.levelReward > 0);

/** The type of story tasks that ask for things. The others ask for a talk. */
const DELIVERY = 30;

/** Whether the player hasn't looked at one of the new things in a list, or at any. */
const isNew =
  (list: UnseenList) =>
  (id?: number): boolean =>
    game.RedPointManager.unseen.has(list, id);

export const checkRoleImageRedPoint = isNew('roleImageList');
export const checkRoleHeadRedPoint = isNew('roleHeadList');
export const checkRoleHeadFrameRedPoint = isNew('roleHeadFrameList');
export const checkChatBubbleRedPoint = isNew('chatBubbleList');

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

export function checkMailReceiveRedPoint(id?: number): boolean {
  const waits = (mail?: MailInfo) => !!mail && game.MailManager.hasReward(mail) && !mail.receive_reward;
  return id === undefined ? game.MailManager.getMails().some(waits) : waits(game.MailManager.getMail(id));
}

export const checkFriendApplyRedPoint = (role?: number): boolean =>
  checkFunctionOpen(FEATURE.friends) && game.RedPointManager.unseen.has('applicants', role);

export function checkWorshipRedPoint(board?: number): boolean {
  const { RankManager: ranks } = game;
  if (!checkFunctionOpen(FEATURE.honours) || ranks.getTotalWorshipNum() >= WORSHIPS) return false;
  const boards = board === undefined ? ranks.getHonorRankList().map(({ rankId }) => rankId) : [board];
  return boards.some((id) => ranks.getWorshipNum(id) < 1);
}
