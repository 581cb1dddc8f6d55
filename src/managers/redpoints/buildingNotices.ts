import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { timeLeft } from '../../rules/speedUp.ts';
import { canPay } from '../items/itemLists.ts';
import { careerPriceOf } from '../items/prices.ts';
import { isMet, isWithinReach } from '../role/reach.ts';
import { workOn } from '../town/buildingWork.ts';

/** What has no ribbon to cut: decorations, and a building that stands from the start and never grows. */
const DECORATION = 4;
const UNCHANGING = 1002;

/** A type of buildings, or no type and the id of one. */
type Which = readonly (number | undefined)[];

export function checkBuildingUnlockRedPoint([type, id]: Which = []): boolean {
  const { unseen } = game.RedPointManager;
  if (type === undefined) return unseen.has('unlockedBuildings', id);
  return game.BuildingManager.initBuildingByType(type).some((row) => unseen.has('unlockedBuildings', row.id));
}

/** The second career's buildings have a price of their own. */
const isPayable = (row: Tables['Building' | 'BuildingLevel'], buildingId: number): boolean =>
  isMet(row) && canPay(careerPriceOf(row, game.BuildingManager.isSeconeCareerBuilding(buildingId)));

const isBuildable = (row: Tables['Building']): boolean =>
  row.unlock === 1 &&
  row.careerId.some((career) => game.CareerManager.getCareerById(career)) &&
  isPayable(row, row.id) &&
  game.SceneManager.checkPreBuilding(row.id);

export function checkBuildingBuildRedPoint([type, id]: Which = []): boolean {
  if (type !== undefined) return game.BuildingManager.initBuildingByType(type).some(isBuildable);
  const built = new Set(game.SceneManager.getBuildingList().map(({ buildingId }) => buildingId));
  const rows = id === undefined ? game.JsonTool.getExcelData('Building') : [game.JsonTool.findRow('Building', id)];
  return rows.some((row) => row && !built.has(row.id) && isBuildable(row));
}

/** Plots are unlocked one after the other. */
export function checkTerrainUnlockRedPoint(): boolean {
  const open = new Set(game.SceneManager.getUnlockTerrainList());
  return isWithinReach(game.JsonTool.getExcelData('TerrainUnlock').find(({ id }) => !open.has(id)));
}

export function checkBuildingUpgradeRedPoint(id = 0): boolean {
  const building = game.SceneManager.getBuildingInfoById(id);
  if (!building) return false;
  const row = game.SceneManager.getBuildingLevelTable(building.buildingId, building.level);
  return row !== undefined && isPayable(row, building.buildingId);
}

export const checkBuildingClipColorRedPoint = (): boolean =>
  game.SceneManager.getBuildingList().some((building) => {
    const work = workOn(building);
    if (!work || building.table.type === DECORATION || building.buildingId === UNCHANGING) return false;
    return timeLeft(work, game.ServerTimeManager.serverTime) <= 0;
  });
