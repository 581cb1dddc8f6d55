import { clock } from '../src/engine/clock.ts';
import { openDoors } from './doors.ts';
import { Saves } from './saves.ts';
import { GameServer } from './server.ts';
import { World } from './world.ts';

export { Hindrance, Occupied } from './saves.ts';

/** The hour of the nightly copy, when few people play. */
const NIGHT = 4;

/** Copies the file each night, and at the start if a night was missed. */
function keepCopies(saves: Saves): void {
  saves.copy();
  const night = clock.date();
  night.setHours(night.getHours() < NIGHT ? NIGHT : NIGHT + 24, 0, 0, 0);
  clock.after(night.getTime() - clock.now, () => keepCopies(saves));
}

/** Starts the servers of this machine with the players in a file. Returns the port. */
export async function startServers(port: number, file: string): Promise<number> {
  const saves = new Saves(file);
  keepCopies(saves);
  return openDoors(new GameServer(new World(saves)), port);
}
