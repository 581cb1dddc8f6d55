import { game } from '../core/game.ts';
import type { RewardEntry } from '../core/needs.ts';
import { IDLE_READY } from '../rules/buildings.ts';

/** What a building on a rank board has earned by itself, and whether it can be collected. */
export function getHaveRankReward(id: number): { haveRankReward: boolean; itemList?: readonly RewardEntry[] } {
  const building = game.SceneManager.getBuildingInfoById(id);
  if (!building || !game.SceneManager.getBuildingRankData(building.buildingId)) return { haveRankReward: false };
  const step = game.SceneManager.getBuildingLevelTable(building.buildingId, building.level);
  const { afkRewardType: types = [], afkRewardId: ids = [], afkRewardCount: counts = [] } = step ?? {};
  const itemList = game.ItemManager.getListByArray({ types, ids, counts });
  const isReady = game.ServerTimeManager.serverTime - building.lastReceiveTime >= IDLE_READY;
  return { haveRankReward: itemList.length > 0 && isReady, itemList };
}
