import { complete, place } from '../../server/host/place.ts';
import { game } from '../../src/core/game.ts';
import { Client } from '../server/client.ts';
import type { Player } from './player.ts';

/** Another player with a connection of their own. */
export async function other(player: Player, name: string): Promise<Client> {
  const platform_id = name.toLowerCase();
  player.servers.game.act(platform_id, place({ ...complete, name, level: 12 }));
  const client = new Client(player.servers.connect(), () => player.wait(0));
  await client.ask('C2S_EnterGameRequest', { platform_id, server_id: 1 });
  client.id = client.got('S2C_RoleInfoResponse')?.role_id ?? 0;
  return client;
}

/** Another player who is our player's friend. */
export async function friend(player: Player, name: string): Promise<Client> {
  const client = await other(player, name);
  await client.ask('C2S_Friend_Apply', { targetId: game.RoleManager.getRoleId() });
  game.SenderService.C2S_Friend_Agree({ targetId: client.id, agree: 1 });
  await player.wait(0);
  return client;
}
