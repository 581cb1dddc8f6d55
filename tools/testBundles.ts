import { existsSync, readdirSync, rmSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { kill } from 'node:process';
import { build, type Metafile, type Plugin } from 'esbuild';
import { filesIn } from './build/files.ts';
import { forNode } from './bundled.ts';

/** Whether a test with these modules can share the game with others. */
const playsGame = (needed: ReadonlySet<string>): boolean =>
  needed.has('tests/harness/servers.ts') &&
  // Tests with only parts of the client replace the other services.
  needed.has('src/core/game.ts') === needed.has('src/services.ts') &&
  // The developer panel is loaded when it opens. Only a single file has it at once.
  !needed.has('src/dev/Overlay.ts');

/** Must be loaded before the client, which measures texts from the beginning. */
const first = 'tools/headless.ts';

/** These modules change something for one test file, so each test file gets its own copy. */
const own = /\/harness\/(setup|resetGame|exact)\.ts$/;

const eachWithItsOwn: Plugin = {
  name: 'each with its own',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^test:/ }, ({ path }) => ({ path: path.slice(5), namespace: 'test' }));
    onLoad({ filter: /./, namespace: 'test' }, ({ path }) => ({
      contents: `import './tests/harness/resetGame.ts'; ${withSetup(path)}`,
      resolveDir: '.',
    }));
    onResolve({ filter: own }, ({ path, resolveDir, importer }) => ({
      path: resolve(resolveDir, path),
      suffix: `?${importer}`,
    }));
  },
};

/** Contains a folder for each test run, named after its process. */
const runs = '.cache/together';
const forget = (run: string): void => rmSync(join(runs, run), { recursive: true, force: true });

function isAlive(process: number): boolean {
  try {
    return kill(process, 0);
  } catch {
    return false;
  }
}

/** Code that sets up and loads a test file. */
export const withSetup = (test: string): string => `import './tests/harness/setup.ts'; import './${test}';`;

/**
 * Bundles all tests that play the game so that they share it: a game that has just been loaded is slow. Returns the
 * files that each test must load, in order.
 */
export async function playTogether(): Promise<ReadonlyMap<string, string[]>> {
  const tests = filesIn('tests').filter((file) => file.endsWith('.test.ts'));
  // Other runs may still need their folders. Those of killed runs remained.
  for (const run of existsSync(runs) ? readdirSync(runs) : []) if (!isAlive(Number(run))) forget(run);
  process.on('exit', () => forget(`${process.pid}`));
  const { metafile } = await build({
    ...forNode(),
    entryPoints: [{ in: first, out: first }, ...tests.map((test) => ({ in: `test:${test}`, out: test }))],
    outdir: join(runs, `${process.pid}`),
    splitting: true,
    metafile: true,
    plugins: [eachWithItsOwn],
  });
  const playing = tests.filter((test) => playsGame(needs(metafile, test)));
  return new Map(
    playing.map((test) => [test, [first, test].map((file) => resolve(runs, `${process.pid}`, `${file}.js`))]),
  );
}

/** A module and all that it imports, directly or not. */
function needs(metafile: Metafile, module: string, found = new Set<string>()): Set<string> {
  if (found.has(module)) return found;
  found.add(module);
  for (const { path, kind } of metafile.inputs[module]?.imports ?? [])
    if (kind === 'import-statement') needs(metafile, path, found);
  return found;
}
