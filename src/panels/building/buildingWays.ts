import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { entry, type FocusItem, helpEntry, spoken, text } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { levelRow } from './buildingLevels.ts';
import { isRanked, shareOf, titleOf } from './IdleReward.ts';

const HIGHEST = 78006;

const isHighest = (building: BuildingInfo): boolean => !levelRow(building, 1);

export function openUpgrade(ctrl: PanelControl, building: BuildingInfo): void {
  if (isHighest(building)) ctrl.refuse(text(HIGHEST));
  else ctrl.openOver('UpgradeBuilding', [building.id]);
}

/** The entry for a building's next level. It says `notYet` while that level can't be reached. */
export function upgradeEntry(building: BuildingInfo, ...notYet: string[]): FocusItem {
  const { id, level } = building;
  if (isHighest(building)) return entry('OpenUpgradeBtn', spoken(10872), spoken(10148, level), text(HIGHEST));
  const state = game.SceneManager.checkLevelUp(id) ? [spoken(10124)] : notYet;
  return entry('OpenUpgradeBtn', spoken(10872), ...state, spoken(10148, level), spoken(10874));
}

export function tellRise(leave: () => void): void {
  game.SoundManager.playEffectById(10079);
  if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(10535);
  game.TTSManager.lockTTS(10643, leave);
}

export function helpAndRankEntries(building: BuildingInfo): FocusItem[] {
  const hasPages = game.JsonTool.getExcelData('GameIntro').some(({ uiId }) => uiId === building.buildingId);
  const rank = [spoken(11564, building.score), spoken(11565, titleOf(building)), spoken(11566, shareOf(building))];
  return [
    ...(hasPages ? [helpEntry()] : []),
    ...(isRanked(building) ? [entry('RankBtn', ...rank, spoken(11567))] : []),
  ];
}
