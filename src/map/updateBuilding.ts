import { game } from '../core/game.ts';
import { type BuildingInfo, isRuin } from '../managers/town/buildingInfo.ts';
import { isHouse } from '../rules/buildingKinds.ts';
import { UNDER_CONSTRUCTION } from '../rules/buildings.ts';
import { updateRankReward } from './idleRewards.ts';
import { showLooks } from './looks.ts';
import { updateEntertainmentState, updateReceiveState } from './waitingSigns.ts';

const nodeOf = (id: number) => game.BuildingManager.getUtil('Home')?.getBuildingById(id);

/** Shows over a building whether it can rise to its next level. */
export function updateLevelUpState({ id, state, table }: BuildingInfo): void {
  if (state === UNDER_CONSTRUCTION || !isHouse(table)) return;
  const arrow = nodeOf(id)?.sprite.made('BuildingLevel')?.child('Upgrade');
  if (arrow) arrow.visible = game.SceneManager.checkLevelUp(id);
}

/** Shows a building from its record, with the signs that float over it. */
export function updateBuilding(id: number): void {
  const building = nodeOf(id);
  const info = game.SceneManager.getBuildingInfoById(id);
  if (!building || !info) return;
  updateReceiveState(id, info);
  updateEntertainmentState(id, info);
  updateRankReward(id);
  updateLevelUpState(info);
  const level = game.SceneManager.getBuildingLevelTable(info.buildingId, info.level);
  if (level && !info.state && !isRuin(info)) showLooks(building, info, level);
}
