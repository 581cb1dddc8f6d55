import { game } from '../../core/game.ts';
import { DECORATION, SECOND_KITCHEN } from '../../rules/buildingKinds.ts';
import { isWithinReach } from '../role/reach.ts';
import { awaitsRibbon } from '../town/buildingInfo.ts';
import { isReady } from '../town/catalogue.ts';

/** A type of buildings, or undefined and the id of one building. */
type Which = readonly (number | undefined)[];

export function checkBuildingUnlockRedPoint([type, id]: Which = []): boolean {
  const { unseen } = game.RedPointManager;
  if (type === undefined) return unseen.has('unlockedBuildings', id);
  return game.BuildingManager.initBuildingByType(type).some((row) => unseen.has('unlockedBuildings', row.id));
}

export function checkBuildingBuildRedPoint([type, id]: Which = []): boolean {
  if (type !== undefined) return game.BuildingManager.initBuildingByType(type).some(isReady);
  const built = new Set(game.SceneManager.getBuildingList().map(({ buildingId }) => buildingId));
  const rows = id === undefined ? game.JsonTool.getExcelData('Building') : [game.JsonTool.findRow('Building', id)];
  return rows.some((row) => row && !built.has(row.id) && isReady(row));
}

export const checkTerrainUnlockRedPoint = (): boolean => isWithinReach(game.SceneManager.getNextPlot());

export const checkBuildingUpgradeRedPoint = (id = 0): boolean => game.SceneManager.checkLevelUp(id);

/** Decorations and the kitchen that never grows have no ribbon to cut. */
export const checkBuildingClipColorRedPoint = (): boolean =>
  game.SceneManager.getBuildingList().some(
    (building) =>
      building.table.type !== DECORATION && building.buildingId !== SECOND_KITCHEN && awaitsRibbon(building),
  );
