import { type Place, place } from '../../server/host/place.ts';
import { Player } from '../harness/player.ts';

/** The start-up string of a phone that speaks English. */
export const phone = 'sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=pat';
export const byEar = `${phone}&istouch=1`;

/** A player who has this role, or none yet. */
export function playerAt(role?: Place): Player {
  const player = new Player();
  if (role) player.servers.game.act('pat', place({ guide: -3, ...role }));
  return player;
}

/** Opens the app and lets everything load behind the notice. */
export async function openTo(player: Player, startUp = byEar): Promise<Player> {
  await player.open(startUp);
  await player.wait(4000);
  player.heard();
  player.played();
  return player;
}

/** Also confirms the notice, and ends on the server page. */
export async function toServers(player: Player, startUp = byEar): Promise<Player> {
  await openTo(player, startUp);
  await player.doubleTap();
  return player;
}
