import { existsSync, statSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { relative, sep } from 'node:path';
import { context, type Plugin } from 'esbuild';
import { titled } from '../build/titled.ts';
import { emptied } from '../build/unused.ts';
import { oldest, settings } from '../settings.ts';

export interface ServedClient {
  readonly address: string;
  close(): Promise<void>;
}

export interface ClientOptions {
  /** Without it any free port. */
  port?: number;
  /** Modules that pages import by their own addresses. Shared parts exist only once. */
  modules: readonly string[];
  /** The full path for a short address, which is easier to type on a phone. */
  way?(path: string): string | undefined;
  /** The port of the game server, if the whole network may play. */
  game?: string;
}

/** Files that a page may request, besides its code. */
const open = /^\/(resources\/.*|\.cache\/row\.svg|[\w/]+\.html)$/;

/** As in the production build. */
const withoutUnused: Plugin = {
  name: 'without unused',
  setup: ({ onLoad }) =>
    onLoad({ filter: /node_modules/ }, ({ path }) => {
      const contents = emptied(path);
      return contents === undefined ? undefined : { contents };
    }),
};

/** A phone finds the game server under the name by which it has found the page. */
const beside = (game: string) => ({
  define: { ...settings(), 'import.meta.env.VITE_SERVER': 'gameServer' },
  banner: { js: `const gameServer = \`http://\${location.hostname}:${game}\`;` },
});

/** Serves the client's present files to this machine, or to its whole network. */
export async function serveClient({ port = 0, modules, way, game }: ClientOptions): Promise<ServedClient> {
  const client = await context({
    entryPoints: [...modules],
    outbase: '.',
    outdir: '.',
    outExtension: { '.js': '.ts' },
    bundle: true,
    splitting: true,
    write: false,
    metafile: true,
    format: 'esm',
    target: oldest,
    sourcemap: true,
    ...(game ? beside(game) : { define: settings() }),
    plugins: [withoutUnused],
  });
  let code = new Map<string, string>();
  let sources: string[] = [];
  let started = 0;
  /** Bundles the client, unless none of its files has changed since the last time began. */
  const bundle = async () => {
    // Some disks write down times in steps.
    const isOld = (file: string) => (statSync(file, { throwIfNoEntry: false })?.ctimeMs ?? started) < started - 2000;
    if (sources.length && sources.every(isOld)) return;
    const now = Date.now();
    const { outputFiles, metafile } = await client.rebuild();
    code = new Map(outputFiles.map(({ path, text }) => [`/${relative('.', path).split(sep).join('/')}`, text]));
    // The settings of a deployment are listed as "<define:…>".
    sources = Object.keys(metafile.inputs).filter((file) => !file.startsWith('<'));
    started = now;
  };

  const server = createServer(async ({ url = '' }, answer) => {
    // No other site shows the game as its own, to have it played by clicks that were meant for something else.
    answer.setHeader('Content-Security-Policy', "frame-ancestors 'self'");
    try {
      const { pathname } = new URL(`http://localhost${url}`);
      const path = pathname === '/' ? '/index.html' : pathname;
      if (path.endsWith('.html') && open.test(path) && existsSync(`.${path}`)) await bundle();
      const script = code.get(path);
      const meant = way?.(path);
      if (meant) answer.writeHead(302, { Location: meant }).end();
      else if (script !== undefined) answer.setHeader('Content-Type', 'text/javascript').end(script);
      else if (!open.test(path)) answer.writeHead(404).end();
      else if (path === '/index.html') answer.end(titled(await readFile('index.html', 'utf8')));
      else {
        if (path.endsWith('.svg')) answer.setHeader('Content-Type', 'image/svg+xml');
        answer.end(await readFile(`.${path}`));
      }
    } catch (error) {
      answer.writeHead((error as NodeJS.ErrnoException).code === 'ENOENT' ? 404 : 500).end(String(error));
    }
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, game ? '0.0.0.0' : 'localhost', resolve);
  }).catch(async (error) => {
    await client.dispose();
    throw error;
  });
  // The first page then comes at once, and mistakes in the code are reported now.
  bundle().catch(() => {});
  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}/`,
    async close() {
      server.close();
      server.closeAllConnections();
      await client.dispose();
    },
  };
}
