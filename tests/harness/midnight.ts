import { game } from '../../src/core/game.ts';
import { nextDay } from '../../src/rules/days.ts';
import type { Player } from './player.ts';

/** Moves the servers' clock to five seconds before midnight. The player has just come. */
export async function toMidnight(player: Player): Promise<void> {
  const { serverTime } = game.ServerTimeManager;
  player.servers.game.world.shift += nextDay(serverTime) - serverTime - 5000;
  game.SenderService.C2S_HeartbeatRequest();
  await player.wait(0);
  player.servers.game.act('pat', ({ send }) => send('S2C_EnterGameResponse'));
  await player.wait(0);
}
