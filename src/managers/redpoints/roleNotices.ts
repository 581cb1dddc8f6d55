import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import type { UnseenList } from './unseen.ts';

const rewarded = rowsBy((row: Tables['RoleLevelCfg']) => row.levelReward > 0);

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

/** The last stage has no conditions, because none follows. */
export function checkLevelBreakthroughRedPoint(): boolean {
  const conditions = game.RoleManager.getBigLevelCondition();
  return conditions.length > 0 && conditions.every(({ state }) => state);
}

export function checkEnergyFullRedPoint(): boolean {
  const row = game.JsonTool.findRow('RoleLevelCfg', game.RoleManager.getLevel());
  return row !== undefined && game.RoleManager.getEnergy() >= row.energyMax;
}
