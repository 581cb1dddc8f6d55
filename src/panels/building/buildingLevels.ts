import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';

export interface Story {
  readonly level: number;
  readonly title: string;
  readonly words: string;
}

/** A building's gift for reaching a level. */
export interface Gift {
  readonly level: number;
  readonly isTaken: boolean;
  /** The level is reached, and the gift isn't taken. */
  readonly isReady: boolean;
  readonly things: ReturnType<typeof game.ItemManager.getListByArray>;
}

function levelsOf(buildingId: number): Tables['BuildingLevel'][] {
  const levels: Tables['BuildingLevel'][] = [];
  for (let row = game.SceneManager.getBuildingLevelTable(buildingId, 1); row; ) {
    levels.push(row);
    row = game.SceneManager.getBuildingLevelTable(buildingId, levels.length + 1);
  }
  return levels;
}

export const storiesOf = ({ buildingId, level: reached }: BuildingInfo): Story[] =>
  levelsOf(buildingId)
    .slice(0, reached)
    .flatMap(({ storyId }, i) => {
      if (!storyId) return [];
      const words = game.StringUtil.getString('TextBuilding', storyId);
      return { level: i + 1, title: game.StringUtil.getString('Text', 22_001 + i), words };
    });

export const giftsOf = ({ buildingId, level: reached, rewardRecord }: BuildingInfo): Gift[] =>
  levelsOf(buildingId).flatMap(({ storyRewardType: types, storyRewardId: ids, storyRewardCount: counts }, i) => {
    if (!types.length) return [];
    const isTaken = rewardRecord.includes(i + 1);
    const things = game.ItemManager.getListByArray({ types, ids, counts });
    return { level: i + 1, isTaken, isReady: !isTaken && i < reached, things };
  });

export function nextCardOf({ buildingId, level: reached }: BuildingInfo) {
  const level = levelsOf(buildingId).findIndex(({ getCardId }, i) => i >= reached && getCardId > 0) + 1;
  const { getCardId = 0 } = game.SceneManager.getBuildingLevelTable(buildingId, level) ?? {};
  const card = level ? game.JsonTool.getExcelData('Card', getCardId) : undefined;
  return card && { level, card };
}
