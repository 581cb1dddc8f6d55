import { whole } from '../../../server/turn/messages.ts';
import { game } from '../../../src/core/game.ts';
import type { Building } from '../../../src/map/Building.ts';
import type { BuildingUtil } from '../../../src/map/BuildingUtil.ts';
import type { BuildingInfoMessage } from '../../../src/net/proto.gen.ts';
import type { Player } from '../../harness/player.ts';

/** A building that stands on these cells. */
export const building = (
  building_seq_id: number,
  building_id: number,
  x: number,
  y: number,
  more: Partial<BuildingInfoMessage> = {},
): BuildingInfoMessage =>
  whole('BuildingInfoMessage', {
    building_seq_id,
    building_id,
    location: { x, y },
    level: 1,
    fixed: true,
    last_receive_time: game.ServerTimeManager.serverTime / 1000,
    ...more,
  });

/** Replaces the buildings and the open land of the player's town. */
export async function settle(player: Player, buildings: BuildingInfoMessage[], terrains: number[] = []): Promise<void> {
  await player.change(({ role, send }) => {
    Object.assign(role, { buildings, terrains });
    send('S2C_PushSceneInfo', { building_info: buildings, unlock_terrain_id_list: terrains });
  });
}

/** Marks all help as read, so that none opens by itself. */
export async function learnAll(player: Player): Promise<void> {
  const gameIntro = game.JsonTool.getExcelData('GameIntro').map(({ tipsGroup }) => tipsGroup);
  player.servers.game.say('S2C_Role_SetGameIntro', { gameIntro });
  await player.wait(0);
}

/** Swipes to the right until an entry is heard that begins with these words. */
export async function swipeTo(player: Player, words: string): Promise<void> {
  for (let swipes = 0; swipes < 30; swipes++) {
    await player.swipe('right');
    if (player.heard().startsWith(words)) return;
  }
  throw new Error(`No entry begins with ${words}`);
}

export const home = () => game.BuildingManager.getUtil('Home') as BuildingUtil;

/** Moves a building to the middle of the screen, and returns where its front corner is. */
export function cornerOf(buildingId: number): { x: number; y: number } {
  game.BuildingManager.setViewPortByBuildingId(buildingId);
  const { x, y } = home().getBuildingByDataId(buildingId) as Building;
  return home().getWorldPositionByGrid(x, y);
}
