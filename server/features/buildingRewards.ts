import { IDLE_READY, idleReward, levelId, rankBoard, rankFactor } from '../../src/rules/buildings.ts';
import { things } from '../../src/rules/things.ts';
import { buildingAt } from '../rules/productionLines.ts';
import { EARLY, type Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import { find, row, rows } from '../turn/tables.ts';

/** The idle rewards of buildings, and the gifts for some of their levels. */
export const buildingRewards: Feature = {
  answers: {
    C2S_BuildingAFKReward({ role, now, reward, send }, { building_seq_id }) {
      const building = buildingAt(role, building_seq_id);
      const { building_id: id, building_ranking: place } = building;
      const level = find('BuildingLevel', levelId(id, building.level));
      if (!level?.afkRewardType.length || !rankBoard(rows('RankConf'), id, role.info.server_id))
        return refuse('not there');
      const elapsed = 1000 * (now - building.last_receive_time);
      if (elapsed < IDLE_READY - 1000 * EARLY) refuse('not ready');
      const factor = rankFactor(find('BuildingAFK', id), place);
      const earned = things(level.afkRewardType, level.afkRewardId, level.afkRewardCount).map((thing, i) => ({
        ...thing,
        count: idleReward(elapsed, level.afkRewardTime[i] ?? 0, thing.count, factor),
      }));
      building.last_receive_time = now;
      reward(earned);
      send('S2C_BuildingAFKReward', { building_seq_id, last_receive_time: now });
    },

    C2S_BuildingLevelReward({ role, reward, send }, { building_seq_id, building_level }) {
      const building = buildingAt(role, building_seq_id);
      const level = row('BuildingLevel', levelId(building.building_id, building_level));
      if (!level.storyRewardType.length) refuse('not there');
      if (building_level > building.level) refuse('not ready');
      if (building.reward_record.includes(building_level)) refuse('already taken');
      building.reward_record.push(building_level);
      reward(things(level.storyRewardType, level.storyRewardId, level.storyRewardCount));
      send('S2C_BuildingLevelReward', { building_seq_id, reward_record: building.reward_record });
    },
  },
};
