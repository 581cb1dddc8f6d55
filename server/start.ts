import { clock } from '../src/engine/clock.ts';
import { openDoors } from './doors.ts';
import { Saves } from './saves.ts';
import { GameServer } from './server.ts';
import { World } from './world.ts';

export { Hindrance, Occupied } from './saves.ts';

/** The hour at which few play. */
const NIGHT = 4;

/** The file is copied each night, and when the game starts after a night without it. */
function keepCopies(saves: Saves): void {
  saves.copy();
  const night = clock.date();
  night.setHours(night.getHours() < NIGHT ? NIGHT : NIGHT + 24, 0, 0, 0);
  clock.after(night.getTime() - clock.now, () => keepCopies(saves));
}

/** Starts the servers of this machine with the players that a file remembers. Answers the port. */
export async function startServers(port: number, file: string): Promise<number> {
  const saves = new Saves(file);
  keepCopies(saves);
  return openDoors(new GameServer(new World(saves)), port);
}
