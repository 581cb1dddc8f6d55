import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';
import { isOnlyOf } from '../../rules/buildings.ts';
import { rowsBy } from '../../rules/rowsBy.ts';

const rowsOf = rowsBy((row: Tables['Building']) => row.type);

/** The buildings of a type that the player can still build, in the order of the build list. */
export function initBuildingByType(type: number): Tables['Building'][] {
  const built = new Set(game.SceneManager.getBuildingList().map(({ buildingId }) => buildingId));
  return rowsOf(game.JsonTool.getExcelData('Building'), type)
    .filter((row) => row.unlock === 1 && !built.has(row.id))
    .sort((a, b) => a.listOrder - b.listOrder)
    .map((row) => ({ ...row }));
}

/** Whether a kind of building belongs to the player's second career alone. */
export function isSeconeCareerBuilding(buildingId: number): boolean {
  const second = game.CareerManager.getCareerList().find((career) => career.professionSort === 2);
  const row = game.JsonTool.getExcelData('Building', buildingId);
  return row !== undefined && isOnlyOf(second?.id, row);
}
