import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Picture } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { nameOf } from '../../core/words.ts';
import { type Node, type Skeleton, tweens } from '../../engine/index.ts';
import { givenAs } from '../../managers/items/prices.ts';
import type { BuildingInfo } from '../../managers/town/buildingInfo.ts';
import { TOWN_VALUES } from '../../rules/things.ts';

const figureUrl = (id = 0): string => (id && game.JsonTool.getExcelData('ResourceSpine', id)?.url) || '';

/** The house hops, because its level has risen. */
function hop(house: Node): void {
  tweens.finish(house.scale);
  tweens.chain(house.scale, [
    [{ x: 1.1, y: 0.85 }, 120],
    [{ x: 0.94, y: 1.15 }, 160],
    [{ x: 1.04, y: 0.95 }, 120],
    [{ x: 1, y: 1 }, 120],
  ]);
}

/** Shows a building's figure, or its picture with a moving part. `doing` is the animation, such as "Make". */
export function showBuilding(box: Node, { buildingId, level }: BuildingInfo, doing: string): void {
  const row = game.SceneManager.getBuildingLevelTable(buildingId, level);
  const picture = row && game.JsonTool.getExcelData('ResourceBuilding', row.imageId)?.url;
  const isFigure = !!row?.spineId && !GlobalConfig.EnableLowPerformance;
  const url = figureUrl(row?.spineId || row?.compositeSpineId);
  const figure = box.find('SpineRender') as Skeleton;
  fill(box, { Image: { visible: !isFigure, skin: picture ?? '' } });
  figure.visible = false;
  if (url) game.AnimationManager.replaceSpine(url, figure, row?.statusId ? `${doing}_${row.statusId}` : doing);
  const before = box.dataSource as Partial<BuildingInfo> | undefined;
  if (before?.buildingId === buildingId && Number(before.level) < level)
    for (const house of [figure, box.find('Image')]) if (house) hop(house);
  box.dataSource = { buildingId, level };
}

/** The row for the level of a building, or for a further one. */
export const levelRow = ({ buildingId, level }: BuildingInfo, further = 0): Tables['BuildingLevel'] | undefined =>
  game.SceneManager.getBuildingLevelTable(buildingId, level + further);

function levelsOf(buildingId: number): Tables['BuildingLevel'][] {
  const levels: Tables['BuildingLevel'][] = [];
  for (let row = game.SceneManager.getBuildingLevelTable(buildingId, 1); row; ) {
    levels.push(row);
    row = game.SceneManager.getBuildingLevelTable(buildingId, levels.length + 1);
  }
  return levels;
}

/** The stories of the levels that are reached. */
export const storiesOf = ({ buildingId, level: reached }: BuildingInfo) =>
  levelsOf(buildingId)
    .slice(0, reached)
    .flatMap(({ storyId }, i) => {
      if (!storyId) return [];
      const words = game.StringUtil.getString('TextBuilding', storyId);
      return { level: i + 1, title: game.StringUtil.getString('Text', 22_001 + i), words };
    });

/** The gifts for a building's levels. One is ready from its level on, until it is taken. */
export const giftsOf = ({ buildingId, level: reached, rewardRecord }: BuildingInfo) =>
  levelsOf(buildingId).flatMap((row, i) => {
    const things = givenAs('story', row);
    if (!things.length) return [];
    const isTaken = rewardRecord.includes(i + 1);
    return { level: i + 1, isTaken, isReady: !isTaken && i < reached, things };
  });

export type Gift = ReturnType<typeof giftsOf>[number];

/** The next card that a level of the building brings. */
export function nextCardOf({ buildingId, level: reached }: BuildingInfo) {
  const levels = levelsOf(buildingId);
  const next = levels.findIndex(({ getCardId }, i) => i >= reached && getCardId > 0);
  const card = game.JsonTool.findRow('Card', levels[next]?.getCardId ?? 0);
  return card && { level: next + 1, card };
}

/** The signs of the town's values in "ResourceUI". */
const valueSigns = [Picture.taste, Picture.comfort, Picture.joy] as const;

/** The gains of the town's values by a level of a building. */
export const townValues = ({ index }: Tables['BuildingLevel']) =>
  valueSigns.map((sign, i) => ({
    Icon: uiPicture(sign),
    Name: nameOf(game.JsonTool.getExcelData('CurrencyCfg', TOWN_VALUES[i] ?? 0)),
    value: index[i] ?? 0,
  }));
