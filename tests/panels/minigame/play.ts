import type { Turn } from '../../../server/turn/turn.ts';
import { game } from '../../../src/core/game.ts';
import { learn } from '../../harness/games.ts';
import { Player } from '../../harness/player.ts';
import { PATTERNS, PRESSING } from '../../harness/things.ts';

/** Milliseconds from a tap, or a double tap, until a game begins that counts down from three. */
export const UNTIL_START = 4650;

/** Opens the list of games for a player who has all games of the craft. */
export async function inList(way: 'blind' | 'sighted', does: (turn: Turn) => void = () => {}): Promise<Player> {
  const player = await Player[way]();
  await player.change((turn) => {
    learn(PRESSING, PATTERNS)(turn);
    does(turn);
  });
  await openList(player);
  return player;
}

/** Opens the list as the school does: after asking the server how far the player has got. */
export async function openList(player: Player): Promise<void> {
  game.SenderService.C2S_FlopGame_Info();
  game.SenderService.C2S_DistractingGame_Info();
  game.SenderService.C2S_MetronomeGame_Open();
  await player.wait(0);
  await player.openOver('SelectGame', 101);
  player.sent();
}

/** A short touch, anywhere. */
export const press = (player: Player): Promise<void> => player.fingers.longPress(50);
