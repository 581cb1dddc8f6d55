import type { BuildingInfoMessage, LocationInfo } from '../../src/net/proto.gen.ts';
import { ORDER_BOARD, THEATRE } from '../../src/rules/buildingKinds.ts';
import { isFree, nextPlot, somePlace } from '../rules/land.ts';
import { firstLines } from '../rules/productionLines.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import type { Role } from '../turn/role.ts';
import { row, rows } from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    buildings: BuildingInfoMessage[];
    /** The plots that were bought. */
    terrains: number[];
  }
}

/** Adds a finished building with its first production lines. */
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

/** Adds the buildings of a career. For the second career, other houses may stand in their places. */
export function settleIn(role: Role, career: number): void {
  const isThere = (id: number) => role.buildings.some(({ building_id }) => building_id === id);
  for (const { id, x, y } of rows('BuildingInit'))
    if (!isThere(id) && row('Building', id).careerId.includes(career))
      addBuilding(role, id, isFree(role, id, { x, y }) ? { x, y } : roomFor(role, id));
}

/** Towns that were saved without the places of their first houses have the order board elsewhere than new ones. */
export function keepBoard({ buildings }: Role): void {
  const board = buildings.find(({ building_id }) => building_id === ORDER_BOARD);
  if (board) board.location ??= { x: 26, y: 30 };
}

/** A place for a house that the player needn't pay for. In a full town it brings the land, too. */
function roomFor(role: Role, building_id: number): LocationInfo | undefined {
  const place = somePlace(role, building_id);
  const plot = place ? undefined : nextPlot(role);
  if (!plot) return place;
  role.terrains.push(plot.id);
  return roomFor(role, building_id);
}

/** Puts up a building that was gone for a while. Others may stand in its place now, and its staff works elsewhere. */
export function putBack(role: Role, building: BuildingInfoMessage): void {
  const { building_id, location: old, produce_line: lines } = building;
  const location = old && isFree(role, building_id, old) ? old : roomFor(role, building_id);
  const added = addBuilding(role, building_id, location);
  const produce_line = lines.map((line) => ({ ...line, stationed_card_list: [] }));
  Object.assign(added, building, { building_seq_id: added.building_seq_id, location, produce_line });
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
};
