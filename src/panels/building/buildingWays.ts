import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { entry, type FocusItem, helpEntry, spoken, text } from '../../core/words.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { levelRow } from './buildingLevels.ts';
import { isRanked, shareOf, titleOf } from './IdleReward.ts';

const isHighest = (building: BuildingInfo): boolean => !levelRow(building, 1);

export function openUpgrade(ctrl: PanelControl, building: BuildingInfo): void {
  if (isHighest(building)) ctrl.refuse(text(Show.atHighestLevel));
  else ctrl.openOver('UpgradeBuilding', [building.id]);
}

/** The entry for a building's next level. It says `notYet` while that level can't be reached. */
export function upgradeEntry(building: BuildingInfo, ...notYet: string[]): FocusItem {
  const { id, level } = building;
  if (isHighest(building))
    return entry('OpenUpgradeBtn', spoken(Say.upgrade), spoken(Say.currentLevel, level), text(Show.atHighestLevel));
  const state = game.SceneManager.checkLevelUp(id) ? [spoken(Say.canBeUpgraded)] : notYet;
  return entry(
    'OpenUpgradeBtn',
    spoken(Say.upgrade),
    ...state,
    spoken(Say.currentLevel, level),
    spoken(Say.tapToSeeUpgrade),
  );
}

export function tellRise(leave: () => void): void {
  game.SoundManager.playEffectById(Sound.levelUp);
  if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(Show.levelRises);
  game.TTSManager.lockTTS(Say.levelRises, leave);
}

export function helpAndRankEntries(building: BuildingInfo): FocusItem[] {
  const hasPages = game.JsonTool.getExcelData('GameIntro').some(({ uiId }) => uiId === building.buildingId);
  const rank = [
    spoken(Say.buildingScore, building.score),
    spoken(Say.buildingTitle, titleOf(building)),
    spoken(Say.shareOfTown, shareOf(building)),
  ];
  return [
    ...(hasPages ? [helpEntry()] : []),
    ...(isRanked(building) ? [entry('RankBtn', ...rank, spoken(Say.tapForRanks))] : []),
  ];
}
