import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { isOnlyOf } from '../../rules/buildings.ts';
import { rowsBy } from '../../rules/rowsBy.ts';
import { canPay, checkConsumeItem, getListByArray, type ThingLists } from '../items/itemLists.ts';
import { careerPriceOf } from '../items/prices.ts';
import { isMet } from '../role/reach.ts';
import { type BuildingType, buildingType } from './buildingType.ts';

const rowsOf = rowsBy((row: Tables['Building']) => row.type);

// ---- what can be built ----

/** The thing that is missing to build something. Buildings that can be built at once come first. */
enum Missing {
  Nothing,
  Things,
  /** A condition, or a building that has to stand before. */
  Standing,
  Career,
}

/** Whether the player has one of the careers that may build this. */
export const hasCareerFor = ({ careerId }: Tables['Building']): boolean =>
  careerId.some((career) => game.CareerManager.getCareerById(career));

/** Whether the player may build something. The price isn't checked. */
export const isBuildable = (row: Tables['Building']): boolean =>
  hasCareerFor(row) && isMet(row) && game.SceneManager.checkPreBuilding(row.id);

const isPayable = (row: Tables['Building']): boolean => canPay(priceAt(row.id, row));

export const isReady = (row: Tables['Building']): boolean => row.unlock === 1 && isBuildable(row) && isPayable(row);

function missingFor(row: Tables['Building']): Missing {
  if (!hasCareerFor(row)) return Missing.Career;
  if (!isBuildable(row)) return Missing.Standing;
  return isPayable(row) ? Missing.Nothing : Missing.Things;
}

/** The buildings that the player can still build, of one type or of all. First those that lack nothing. */
export function initBuildingByType(type?: number): BuildingType[] {
  const rows = game.JsonTool.getExcelData('Building');
  const built = new Set(game.SceneManager.getBuildingList().map(({ buildingId }) => buildingId));
  return (type === undefined ? rows : rowsOf(rows, type))
    .filter((row) => row.unlock === 1 && !built.has(row.id))
    .map((row) => ({ row, missing: missingFor(row), opens: row.functionParam[0] }))
    .sort(
      (a, b) =>
        a.missing - b.missing ||
        (a.opens !== undefined && b.opens !== undefined && a.opens - b.opens) ||
        a.row.listOrder - b.row.listOrder ||
        a.row.id - b.row.id,
    )
    .map(({ row }) => buildingType(row));
}

// ---- what it costs ----

/** 0 for none. */
export const getSecondCareerId = (): number => game.CareerManager.getSecondCareer()?.id ?? 0;

/** Whether a kind of building belongs to the player's second career alone. */
export function isSeconeCareerBuilding(buildingId: number): boolean {
  const row = game.JsonTool.getExcelData('Building', buildingId);
  return row !== undefined && isOnlyOf(game.CareerManager.getSecondCareer()?.id, row);
}

const priceAt = (buildingId: number, step: Tables['Building'] | Tables['BuildingLevel'] | undefined): ThingLists =>
  step ? careerPriceOf(step, isSeconeCareerBuilding(buildingId)) : { types: [], ids: [], counts: [] };

/** The price to build something, or to leave its level. */
export const priceOfLevel = (buildingId: number, level = 1, isNew = false): ThingLists =>
  priceAt(
    buildingId,
    isNew
      ? game.JsonTool.getExcelData('Building', buildingId)
      : game.SceneManager.getBuildingLevelTable(buildingId, level),
  );

/** The things that the player lacks to build something, or for an upgrade from a level. */
export const getCareerCostConsume = (...step: Parameters<typeof priceOfLevel>) =>
  checkConsumeItem(priceOfLevel(...step));

export const getCareerCostList = (...step: Parameters<typeof priceOfLevel>) => getListByArray(priceOfLevel(...step));
