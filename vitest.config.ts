import { relative } from 'node:path';
import { configDefaults, defineConfig, type Plugin } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';
import { update } from './tools/build/index.ts';
import { bundle } from './tools/bundled.ts';
import { playTogether, withSetup } from './tools/testBundles.ts';

/** Where each test lies that plays the game. */
let together: ReturnType<typeof playTogether> | undefined;

/** Each test comes as one file with all that it needs of the project, which takes half of the time. */
const inOneFile: Plugin = {
  name: 'in one file',
  enforce: 'pre',
  async load(id) {
    if (!id.endsWith('.test.ts')) return undefined;
    const test = relative('.', id).replaceAll('\\', '/');
    // When one test can't be put together, the others still run.
    together ??= update().then(() => playTogether().catch(() => new Map()));
    const files = (await together).get(test) ?? [await bundle(test, withSetup(test))];
    return files.map((file) => `import ${JSON.stringify(file)};`).join('');
  },
  /** While Vitest watches, a change of any file may change the content and all bundles. */
  configureServer({ watcher, environments }) {
    watcher.on('all', () => {
      together = undefined;
      for (const { moduleGraph } of Object.values(environments)) moduleGraph.invalidateAll();
    });
  },
};

/** These take longest. On a new machine Vitest would start some of them last, and then wait for them alone. */
const long = /tests\/(looks|play)\/|newcomer|voice/;

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    return sorted.sort((a, b) => Number(long.test(b.moduleId)) - Number(long.test(a.moduleId)));
  }
}

// Tests count on the hour at which they begin, wherever the machine is.
process.env.TZ = 'UTC';

export default defineConfig({
  plugins: [inOneFile],
  // What the build writes is no change of its own.
  server: { watch: { ignored: ['**/{.cache,resources,saves}/**', '**/*.gen.ts'] } },
  test: {
    include: ['tests/**/*.test.ts'],
    // Those in a browser need Chromium, Firefox and WebKit on the machine; a month in the game takes minutes.
    exclude: [
      ...(process.env.BROWSER_TESTS ? [] : ['tests/browser/**']),
      ...(process.env.PLAY_DAYS ? [] : ['tests/play/month.*.test.ts']),
    ],
    // In the bundles Vitest can't see which tests need a file, and most need nearly all: each change runs all tests again.
    forceRerunTriggers: [
      ...configDefaults.forceRerunTriggers,
      '**/{content,proto,src,server,tools,tests}/**/!(*.test.ts|*.md)',
    ],
    // The test files of one process share its libraries, which take long to load.
    isolate: false,
    execArgv: [
      // Each player's game is soon garbage; with more room for what is new, little of it is moved about first.
      '--max-semi-space-size=64',
      // Most code runs too briefly to be worth optimizing. Node 20 would spend a fifth of the time on it; later
      // versions don't know this option.
      ...(process.version.startsWith('v20.') ? ['--interrupt-budget=270000'] : []),
    ],
    sequence: process.argv.some((arg) => arg.includes('shuffle')) ? {} : { sequencer: LongestFirst },
    setupFiles: ['tests/harness/resetModules.ts'],
    server: { deps: { external: [/\.cache\//] } },
    // A test with faults runs again for each of them: `tests/harness/faults.ts`.
    retry: process.env.FAULT ? { count: 5000, condition: /runs again/ } : 0,
    // Browsers, and tests that visit every screen, take their time on a busy machine.
    testTimeout: 600_000,
    hookTimeout: 600_000,
    expect: { poll: { timeout: 60_000 } },
    // The client logs a lot; only a failed test shows it.
    silent: 'passed-only',
  },
});
