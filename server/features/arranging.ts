import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import { priceOf } from '../../src/rules/prices.ts';
import { isFree, nextPlot } from '../rules/land.ts';
import type { Feature } from '../turn/feature.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import { row } from '../turn/tables.ts';

const buildingOf = ({ buildings }: Role, id: number): BuildingInfoMessage =>
  buildings.find(({ building_seq_id }) => building_seq_id === id) ?? refuse('not there', `no building ${id}`);

/** Opening land, moving buildings, and repairing ruins. */
export const arranging: Feature = {
  answers: {
    C2S_TerrainUnlock({ role, need, pay, send }, { terrain_id }) {
      const plot = nextPlot(role);
      if (plot?.id !== terrain_id) return refuse('not now', `plot ${plot?.id} comes next`);
      need(plot);
      pay(priceOf(plot));
      role.terrains.push(plot.id);
      send('S2C_TerrainUnlock', { unlock_terrain_id_list: role.terrains });
    },

    C2S_BuildingChangePosition({ role, send }, { building_seq_id, location }) {
      const building = buildingOf(role, building_seq_id);
      if (!location || !isFree(role, building.building_id, location, building_seq_id)) return refuse('full');
      building.location = location;
      send('S2C_BuildingChangePosition', { building_info: building });
    },

    C2S_Scene_FixBuilding({ role, pay, send }, { building_seq_id }) {
      const building = buildingOf(role, building_seq_id);
      if (building.fixed) refuse('not now');
      pay(priceOf(row('Building', building.building_id)));
      building.fixed = true;
      send('S2C_Scene_FixBuilding', { building_info: building });
    },
  },
};
