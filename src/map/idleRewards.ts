import { game } from '../core/game.ts';
import type { RewardEntry } from '../core/needs.ts';
import { IDLE_READY } from '../rules/buildings.ts';

/** The idle reward of a building on a rank board, and whether it can be collected. */
export function getHaveRankReward(id: number): { haveRankReward: boolean; itemList?: readonly RewardEntry[] } {
  const building = game.SceneManager.getBuildingInfoById(id);
  if (!building || !game.SceneManager.getBuildingRankData(building.buildingId)) return { haveRankReward: false };
  const step = game.SceneManager.getBuildingLevelTable(building.buildingId, building.level);
  const { afkRewardType: types = [], afkRewardId: ids = [], afkRewardCount: counts = [] } = step ?? {};
  const itemList = game.ItemManager.getListByArray({ types, ids, counts });
  return { haveRankReward: itemList.length > 0 && timeToReward(building.lastReceiveTime) <= 0, itemList };
}

const timeToReward = (last: number): number => last + IDLE_READY - game.ServerTimeManager.serverTime;

/** Shows the idle reward of a building as soon as it can be collected. */
export function updateRankReward(id: number): void {
  const task = `${id}_RankReward_Timer`;
  game.TimerManager.removeTask(task);
  const building = game.SceneManager.getBuildingInfoById(id);
  const { haveRankReward, itemList } = getHaveRankReward(id);
  if (!building || building.state || haveRankReward || !itemList?.length) return;
  const show = () => game.BuildingManager.updateBuilding(id);
  game.TimerManager.addTimeout(task, timeToReward(building.lastReceiveTime), show);
}
