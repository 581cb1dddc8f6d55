import type { BuildingInfoMessage, LocationInfo } from '../../src/net/proto.gen.ts';
import { isOnlyOf, workTime } from '../../src/rules/buildings.ts';
import { timeLeft } from '../../src/rules/speedUp.ts';
import type { Feature } from '../feature.ts';
import { firstLines } from '../lines.ts';
import { whole } from '../messages.ts';
import { refuse } from '../refusal.ts';
import type { Role } from '../role.ts';
import { skip } from '../speedUp.ts';
import { find, row, rows } from '../tables.ts';

declare module '../role.ts' {
  interface Role {
    buildings: BuildingInfoMessage[];
    /** The plots that were bought. */
    terrains: number[];
  }
}

/** Waits in ruins until the player repairs it. */
const THEATRE = 1001;

/** A finished building, with its first production lines. Those that stand there from the start need no place. */
export function addBuilding(role: Role, building_id: number, location?: LocationInfo): BuildingInfoMessage {
  const building = whole<BuildingInfoMessage>('BuildingInfoMessage', {
    building_seq_id: Math.max(0, ...role.buildings.map(({ building_seq_id }) => building_seq_id)) + 1,
    building_id,
    location,
    level: 1,
    fixed: building_id !== THEATRE,
    produce_line: firstLines(building_id),
  });
  role.buildings.push(building);
  return building;
}

/** A career has buildings that stand in town from its start. */
export function settleIn(role: Role, career: number): void {
  const isThere = (id: number) => role.buildings.some(({ building_id }) => building_id === id);
  for (const { id } of rows('BuildingInit'))
    if (!isThere(id) && row('Building', id).careerId.includes(career)) addBuilding(role, id);
}

/** The player's own town. */
export const buildings: Feature = {
  role: () => ({ buildings: [], terrains: [] }),
  tells: {
    S2C_PushSceneInfo: ({ role }) => ({ building_info: role.buildings, unlock_terrain_id_list: role.terrains }),
  },

  hears: {
    begin: ({ role }) => settleIn(role, role.careers[0]?.profession ?? 0),
  },

  answers: {
    C2S_BuildingSpeedUp(turn, { building_seq_id, upgrade, ...offer }) {
      const { role, now, send } = turn;
      const building = role.buildings.find((one) => one.building_seq_id === building_seq_id);
      if (!building) return refuse('not there', `no building ${building_seq_id}`);
      const { building_id, level, state, build_time: start, speed_up_time: skipped } = building;
      if (state !== (upgrade ? 2 : 1)) refuse('not now');
      const table = row('Building', building_id);
      const second = role.careers.find(({ sort }) => sort === 2)?.profession;
      const total = workTime(state, table, find('BuildingLevel', building_id * 1000 + level), isOnlyOf(second, table));
      const { seconds, cost_info } = skip(turn, timeLeft({ total: total ?? 0, start, skipped }, now), offer);
      building.speed_up_time += seconds;
      send('S2C_BuildingSpeedUp', { building_info: building, cost_info });
    },
  },
};
