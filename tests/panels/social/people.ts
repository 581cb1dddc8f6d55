import type { PanelKey } from '../../../src/core/PanelConfig.ts';
import type { friendInfo } from '../../../src/net/proto.gen.ts';
import type { Player } from '../../harness/player.ts';
import { MAPLE } from '../../harness/things.ts';

export const somebody = (roleId: number, level = 7, loginTime = 1000): friendInfo => ({
  roleId,
  name: `Cook ${roleId}`,
  level,
  loginTime,
  imageId: 101,
  headImageId: 201,
  headFrameId: 401,
  chatBubbleId: 501,
});

export const many = (count: number) => Array.from({ length: count }, (_, i) => somebody(2000 + i));

export async function open(player: Player, key: PanelKey = 'Friend', args?: unknown): Promise<void> {
  await player.goTo(key, args as never);
  if (player.panel !== key) throw new Error(`${player.panel} is in front`);
}

export const know = (player: Player, ...friends: number[]) =>
  player.change(({ role }) => void role.friends.list.push(...friends));

/** Swipes right this often and double taps. Returns what is heard then. */
export async function choose(player: Player, steps = 0): Promise<string> {
  for (let i = 0; i < steps; i++) await player.swipe('right');
  player.heard();
  await player.doubleTap();
  return player.heard();
}

export const tabs = {
  newcomers: 'List_1.0.Button_List_1',
  friends: 'List_1.1.Button_List_1',
  shop: 'List_1.2.Button_List_1',
};

export const card = {
  roleId: MAPLE,
  name: 'Maple',
  level: 12,
  totalScore: 900,
  contribute: 40,
  imageId: 101,
  breakthrough_level: 2,
  building_list: [{ building_id: 1008, level: 3 }],
  profession_info: [{ profession: 101, profession_level: 2 }],
};
