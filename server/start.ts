import { clock } from '../src/engine/clock.ts';
import { listen } from './host/network.ts';
import { Saves } from './host/saves.ts';
import { GameServer } from './host/server.ts';
import { World } from './host/world.ts';

export { CannotRun, RunsAlready } from './host/saves.ts';
export { settings } from './turn/settings.ts';

const HOUR = 3_600_000;

const open: Saves[] = [];

// A closed window is "SIGHUP", on Windows, too. Without a listener a second Ctrl+C would end the last save halfway.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
  process.on(signal, () => {
    for (const saves of open) saves.end();
    process.exit();
  });

/** Starts the servers with the players in a file, for this machine or for its whole network. Returns the port. */
export async function startServers(port: number, file: string, toAll?: boolean): Promise<number> {
  const saves = new Saves(file);
  saves.copy();
  // A timer until the next night would stand still while the machine sleeps.
  clock.every(HOUR, () => saves.copy());
  open.push(saves);
  return listen(new GameServer(new World(saves)), port, toAll);
}
