import { existsSync, readFileSync } from 'node:fs';
import { write } from '../tools/build/files.ts';
import { openDoors } from './doors.ts';
import { GameServer } from './server.ts';
import { World } from './world.ts';

/** Starts the servers of this machine with the players that a file remembers. Answers the port. */
export async function startServers(port: number, file: string): Promise<number> {
  const saved = existsSync(file) ? readFileSync(file, 'utf8') : undefined;
  return openDoors(new GameServer(new World(saved, (state) => write(file, state))), port);
}
