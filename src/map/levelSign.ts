import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { type Image, make, type NodeSpec } from '../engine/index.ts';
import type { Building } from './Building.ts';
import { TILE } from './tile.ts';

/** The sign of a building without a title, in "ResourceUI". */
const PLAIN = 10601;

/** Where the number stands on the signs of the titles; each sign has a shape of its own. */
const numbers: Readonly<Record<number, readonly [x: number, y: number]>> = {
  1: [18, 37],
  2: [29, 41],
  3: [13, 20],
  4: [17, 22],
};
const PLAIN_NUMBER = [12, 19] as const;

/** Where the arrow stands, from the front corner. */
const ROOF = -250;

/** Shows a building's level, its title on the rank board, and whether it can rise. */
export function createLevelPrefab({ id, data, width, height, sprite }: Building): void {
  const info = game.SceneManager.getBuildingInfoById(id);
  const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Building_Level);
  const sign = (sprite.made('BuildingLevel') ?? (prefab && make(prefab))) as Image | undefined;
  if (!info || !sign) return;
  const isRanked = game.SceneManager.getBuildingRankData(data.id) !== undefined;
  const title = isRanked ? game.SceneManager.getBuildingRankTitleId(info.buildingRanking) : 0;
  const [x, y] = numbers[title] ?? PLAIN_NUMBER;
  Object.assign(sign, {
    skin: uiPicture((title && game.JsonTool.getExcelData('RankTitle', title)?.buildSignId) || PLAIN),
    x: (height * TILE.width) / 2 - 36,
    y: (-width * TILE.height) / 2 + 22,
    zOrder: 10,
    visible: !info.state,
    mouseEnabled: false,
  });
  sign.find('Label')?.fill({ text: `${info.level}`, x, y });
  sign.name = 'BuildingLevel';
  // Not above the town: it would seem to be the level of a house that stands before this one.
  sprite.add(sign);
  const arrow = sign.find('Upgrade');
  if (!arrow) return;
  // Only the arrow floats there, over its own roof.
  Object.assign(arrow, {
    x: -sign.x / sign.scale.x,
    y: (ROOF - sign.y) / sign.scale.y,
    visible: game.SceneManager.checkLevelUp(id),
  });
  sprite.parentNode?.lift(arrow);
}
