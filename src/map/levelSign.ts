import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { uiPicture } from '../core/uiPicture.ts';
import type { Image } from '../engine/index.ts';
import type { Building } from './Building.ts';
import { TILE } from './tile.ts';

/** The height of the arrow above the front corner. */
const ROOF = -250;

/** Shows a building's level, its title on the rank board, and whether it can rise. */
export function createLevelPrefab({ id, data, width, height, sprite }: Building): void {
  const info = game.SceneManager.getBuildingInfoById(id);
  const sign = (sprite.made('BuildingLevel') ?? game.ResourceManager.make(PrefabsConfig.Building_Level)) as
    | Image
    | undefined;
  if (!info || !sign) return;
  const isRanked = game.SceneManager.getBuildingRankData(data.id) !== undefined;
  const title = isRanked ? game.SceneManager.getBuildingRankTitleId(info.buildingRanking) : 0;
  Object.assign(sign, {
    skin: uiPicture((title && game.JsonTool.getExcelData('RankTitle', title)?.buildSignId) || Picture.levelSign),
    // On the ground's right corner, clear of the roof in front of it.
    x: (height * TILE.width) / 2 - 74,
    y: (-width * TILE.height) / 2 - 108,
    zOrder: 10,
    visible: !info.state,
    mouseEnabled: false,
  });
  sign.find('Label')?.fill(`${info.level}`);
  sign.name = 'BuildingLevel';
  // The sign isn't drawn above all houses, because it would seem to belong to a house in front of this one.
  sprite.add(sign);
  const arrow = sign.find('Upgrade');
  if (!arrow) return;
  // Only the arrow is drawn above all houses, over its own roof.
  Object.assign(arrow, {
    x: -sign.x / sign.scale.x,
    y: (ROOF - sign.y) / sign.scale.y,
    visible: game.SceneManager.checkLevelUp(id),
  });
  sprite.parentNode?.lift(arrow);
}
