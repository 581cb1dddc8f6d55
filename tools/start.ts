import { readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { createServer, type Plugin } from 'vite';
import { settings } from '../server/settings.ts';
import { startServers } from '../server/start.ts';
import { build } from './build/index.ts';

/** The start-up string of a phone whose player plays by ear. */
const byEar = '?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=ann&istouch=1';

/** Where the tables say that the servers are. */
const usualPort = '8787';
const { port } = parseArgs({ options: { port: { type: 'string', default: usualPort } } }).values;

/** The tables that name servers name those of this port. */
const ownServers: Plugin = {
  name: 'own-servers',
  configureServer({ middlewares }) {
    for (const table of ['ServerInfoConfig', 'LoginChannelCfg'].map((name) => `/resources/excel/${name}.json`))
      middlewares.use(table, (_, answer) => answer.end(readFileSync(`.${table}`, 'utf8').replaceAll(usualPort, port)));
  },
};
process.env.VITE_NOTICE_HOST = `http://127.0.0.1:${port}`;

await build();
await startServers(Number(port), 'saves/town.json').catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`
  Port ${port} is taken. If the game is running already, play there or stop it first.
  If another program needs the port, start the game at another: npm start -- --port 8788
`);
  process.exit(1);
});
const client = await createServer({ logLevel: 'warn', plugins: [ownServers] });
await client.listen();
const [address = settings.page] = client.resolvedUrls?.local ?? [];
settings.page = address;
console.log(`
  Play by sight  ${address}
  Play by ear    ${address}${byEar}
`);
