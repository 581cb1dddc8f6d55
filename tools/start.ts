import { readFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import { createServer, type Plugin } from 'vite';
import { startServers } from '../server/start.ts';
import { build } from './build/index.ts';

/** The start-up string of a phone whose player plays by ear. */
const byEar = '?sdkId=1&ai=pannock_oversea&channel=google&vemo_language=en&ticket=ann&istouch=1';

/** Where the data tables say that the game servers are. */
const usualPort = '8787';
const { port } = parseArgs({ options: { port: { type: 'string', default: usualPort } } }).values;

const atPort = (text: string) => text.replaceAll(usualPort, port);

/** Tells the client of another port, in its tables and where the notice is. */
const otherPort: Plugin = {
  name: 'other-port',
  configureServer({ middlewares }) {
    middlewares.use((request, answer, next) => {
      const table = /\/excel\/(ServerInfoConfig|LoginChannelCfg)\.json/.exec(request.url ?? '')?.[1];
      if (!table) return next();
      answer.end(atPort(readFileSync(`resources/excel/${table}.json`, 'utf8')));
    });
  },
  transform: (code, file) => (file.endsWith('/notice.ts') ? atPort(code) : undefined),
};

await build();
await startServers(Number(port), 'saves/town.json').catch((error) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`
  Port ${port} is taken. If the game is running already, play there or stop it first.
  If another program needs the port, start the game at another: npm start -- --port 8788
`);
  process.exit(1);
});
const client = await createServer({ logLevel: 'warn', plugins: port === usualPort ? [] : [otherPort] });
await client.listen();
const [address] = client.resolvedUrls?.local ?? [];
console.log(`
  Play by sight  ${address}
  Play by ear    ${address}${byEar}
`);
