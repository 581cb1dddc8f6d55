import { randomUUID } from 'node:crypto';
import { openDoors } from './doors.ts';
import { Saves } from './saves.ts';
import { GameServer } from './server.ts';
import { World } from './world.ts';

export { Hindrance } from './saves.ts';

/** Starts the servers of this machine with the players that a file remembers. Answers the port. */
export async function startServers(port: number, file: string): Promise<number> {
  const saves = new Saves(file);
  await saves.claim();
  const saved = saves.read();
  // A game that can't be saved doesn't begin.
  saves.write(saved ?? '[]');
  const sign = randomUUID();
  const open = await openDoors(new GameServer(new World(saved, saves.write)), port, sign);
  saves.hold(open, sign);
  return open;
}
