import { game } from '../../src/core/game.ts';
import { nextDay } from '../../src/rules/days.ts';
import type { Player } from './player.ts';

/** Moves the servers' clock to a time in milliseconds. To wait for hours takes seconds. */
export async function goOnTo(player: Player, time: number): Promise<void> {
  player.servers.game.world.shift += time - game.ServerTimeManager.serverTime;
  game.SenderService.C2S_HeartbeatRequest();
  await player.wait(0);
}

/** Moves the servers' clock to five seconds before midnight. The player has just come. */
export async function toMidnight(player: Player): Promise<void> {
  await goOnTo(player, nextDay(game.ServerTimeManager.serverTime) - 5000);
  player.servers.game.act('pat', ({ send }) => send('S2C_EnterGameResponse'));
  await player.wait(0);
}
