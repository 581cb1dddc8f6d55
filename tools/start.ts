import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { parseArgs } from 'node:util';
import { build } from './build/index.ts';
import { bundled } from './bundled.ts';
import { invitation, ipAddresses } from './start/phones.ts';
import { serveClient } from './start/serve.ts';

/** The start-up string of a player who logs in by a name. */
const bySight = '?ai=pannock_oversea&vemo_language=en';
/** The start-up string of a phone whose player plays by ear. */
const byEar = (name: string) => `${bySight}&sdkId=1&channel=google&ticket=${name}&istouch=1`;

/** The full paths of the short addresses for phones. By ear nobody types a name in the game, so it is in the address. */
function way(path: string): string | undefined {
  if (path === '/sight') return `/${bySight}`;
  const [isByEar, name] = /^\/ear(?:\/(.*))?$/.exec(path) ?? [];
  return isByEar && `/${byEar(name || 'ann')}`;
}

const { port, host } = asked();

/** The port of `--port`, and whether `--host` lets in the network. For other input it explains the options. */
function asked(): { port: string; host: boolean } {
  try {
    const options = { port: { type: 'string', default: '8787' }, host: { type: 'boolean' } } as const;
    const { values, positionals } = parseArgs({ options, allowPositionals: true });
    // From PowerShell the npm of Node 20 hands on only the number, and "--host" as a setting of its own.
    const port = positionals.join(' ') || values.port;
    const host = values.host ?? process.env.npm_config_host === 'true';
    if (/^\d{4,5}$/.test(port) && Number(port) > 1023 && Number(port) < 65_536) return { port, host };
  } catch {}
  console.error(`
  "npm start" starts the game, and "npm start -- --port 8788" uses another port, from 1024 to 65535.
  "npm start -- --host" also lets phones in your network play.
`);
  process.exit(1);
}

// This game is played on this machine, even if ".env" names another server.
Object.assign(process.env, { VITE_SERVER: `http://127.0.0.1:${port}`, VITE_NOTICE_HOST: '' });
const client = { modules: ['src/main.ts'], way, game: host ? port : undefined };

/** The file with the address of the running game, for a second start. */
const note = 'saves/address.txt';

// The build can take a minute, so the port is asked for first, and held meanwhile.
const door = createServer((caller) => caller.destroy());
await new Promise<void>((resolve) => {
  door.once('error', () => {
    const address = existsSync(note) ? `: ${readFileSync(note, 'utf8')}` : '.';
    console.error(`
  Port ${port} is taken. If the game is running already, play there or stop it first${address}
  If another program uses the port, start the game on a different one: npm start -- --port 8788
`);
    process.exit(1);
  });
  door.listen(Number(port), host ? '0.0.0.0' : '127.0.0.1', resolve);
});

await build();
// The page keeps its address, unless another program uses it. It is made ready while the servers start.
const serving = serveClient({ ...client, port: 5173 }).catch(() => serveClient(client));
// Loaded only now, because the build has just written the protocol. In files that "tsx" has pressed into one line,
// debuggers would pass some breakpoints.
const { startServers, CannotRun, RunsAlready, settings } =
  await bundled<typeof import('../server/start.ts')>('server/start.ts');
await new Promise((resolve) => door.close(resolve));
await startServers(Number(port), 'saves/town.db', host).catch(async (error) => {
  if (error instanceof RunsAlready && existsSync(note))
    console.error(`\n  ${error.message}\n  Its address is ${readFileSync(note, 'utf8')}\n`);
  else if (error instanceof CannotRun) console.error(`\n  ${error.message}\n`);
  else throw error;
  // A bundler that is cut off in its work would bury these words under its own.
  await (await serving).close();
  process.exit(1);
});
// On this machine every player may use the developer tools.
settings.areAllDevelopers = true;
const { address } = await serving;
const [ip, ...others] = host ? ipAddresses() : [];
settings.page = ip ? address.replace('localhost', ip) : address;
writeFileSync(note, address + bySight);
// An error in one place must not end the game for all players.
process.on('uncaughtException', (error) => console.error(error));
console.log(`
  Play by sight  ${address}${bySight}
  Play by ear    ${address}${byEar('ann')}
`);
const { reminders } = await import('./start/reminders.ts');
for (const line of reminders()) console.log(`  ${line}`);
if (host)
  console.log(ip ? invitation(settings.page, others) : "  This machine isn't in a network, so phones can't reach it.");
