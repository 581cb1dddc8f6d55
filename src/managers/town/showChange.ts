import { game } from '../../core/game.ts';
import { clock } from '../../engine/index.ts';
import { S2CMsgDefine } from '../../net/proto.gen.ts';
import type { BuildingInfo } from './buildingInfo.ts';
import type { Building, BuildingUtil } from './needs.ts';

type Show = (town: BuildingUtil, node: Building, building: BuildingInfo) => void;

const level: Show = (town, node) => town.createLevelPrefab(node);
const work: Show = (town, node) => town.startBuildingAnim(node);

/** Changes on the map that a message brings and that don't follow from the building's record. */
const changes: Readonly<Record<number, readonly Show[]>> = {
  [S2CMsgDefine.S2C_ConstructionStop]: [(_, node, building) => node.completeCallback?.(building), level],
  [S2CMsgDefine.S2C_BuildingSpeedUp]: [work],
  [S2CMsgDefine.S2C_BuildingUpLevel]: [level, work],
  [S2CMsgDefine.S2C_Scene_FixBuilding]: [(town, node) => town.showRepaired(node)],
  [S2CMsgDefine.S2C_BuildingAFKReward]: [level],
  [S2CMsgDefine.S2C_GetRankList]: [level],
};

const placings: readonly number[] = [S2CMsgDefine.S2C_BuildingConstruction, S2CMsgDefine.S2C_BuildingChangePosition];

/** A level without a lottery names none, or 0. */
function announceLottery({ buildingId, level }: BuildingInfo): void {
  const [lottery] = game.SceneManager.getBuildingLevelTable(buildingId, level)?.limitlotteryId ?? [];
  const front = game.PanelManager.curCtrl;
  if (lottery) front?.openOver('FunctionOpen', [2, -1, lottery], front.openArgs);
}

export function showChange(message: number, building: BuildingInfo | undefined): void {
  if (!building) return;
  const town = game.BuildingManager.getUtil('Home');
  const node = town?.getBuildingById(building.id);
  if (town && node) for (const show of changes[message] ?? []) show(town, node, building);
  if (message === S2CMsgDefine.S2C_BuildingUpLevel) announceLottery(building);
  if (message !== S2CMsgDefine.S2C_GetRankList) game.BuildingManager.updateBuilding(building.id);
  // The panel in which it was placed puts it down; but the player may have left that panel.
  if (placings.includes(message)) clock.after(0, () => town?.showPlace(building.id));
}
