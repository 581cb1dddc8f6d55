import { game } from '../../core/game.ts';
import { workTime } from '../../rules/buildings.ts';
import type { Timer } from '../../rules/speedUp.ts';
import type { BuildingInfo } from './buildingInfo.ts';

/** The construction or upgrade of a building; undefined while nobody works there. */
export function workOn({ buildingId, level, state, table, ...building }: BuildingInfo): Timer | undefined {
  const step = game.SceneManager.getBuildingLevelTable(buildingId, level);
  const seconds = workTime(state, table, step, game.BuildingManager.isSeconeCareerBuilding(buildingId));
  if (seconds === undefined) return;
  return { total: seconds * 1000, start: building.buildTime, skipped: building.buildSpeedUpTime };
}
