import type { Role } from '../../server/turn/role.ts';
import { game } from '../../src/core/game.ts';
import type { Node } from '../../src/engine/index.ts';
import type { BuildingUtil } from '../../src/map/BuildingUtil.ts';
import type { BuildingInfoMessage } from '../../src/net/proto.gen.ts';
import { Player } from '../harness/player.ts';

/** The account of the test's player. */
const NAME = 'pat';

/** A player by sight whose town is as on the first day. */
export const arrive = (): Promise<Player> => Player.sighted({ buildings: {}, cards: {} });

/** The town on the map. */
export const town = (): BuildingUtil => game.BuildingManager.getUtil('Home') as BuildingUtil;

/** The place of the map on the screen, and its size. */
export const ground = (): Node => town().getGridRoot().parentNode?.parentNode as Node;

/** The server changes the town, and sends all of it. */
export async function rebuild(player: Player, change: (role: Role) => void): Promise<void> {
  player.servers.game.act(NAME, ({ role, send }) => {
    change(role);
    send('S2C_PushSceneInfo', { building_info: role.buildings, unlock_terrain_id_list: role.terrains });
  });
  await player.wait(0);
}

/** One more building, with its front corner on a cell. */
export function build(role: Role, building_id: number, x: number, y: number, more: Partial<BuildingInfoMessage> = {}) {
  const first = role.buildings[0] as BuildingInfoMessage;
  const building_seq_id = role.buildings.length + 1;
  role.buildings.push({ ...first, building_seq_id, building_id, level: 1, fixed: true, location: { x, y }, ...more });
}
