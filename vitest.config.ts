import { readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';
import { defineConfig, type Plugin } from 'vitest/config';
import { bundle } from './tools/bundled.ts';

const setup = 'tests/harness/setup.ts';

/** Each test comes as one file with all that it needs of the project, which takes half of the time. */
const inOneFile: Plugin = {
  name: 'in one file',
  enforce: 'pre',
  async load(id) {
    if (!id.endsWith('.test.ts')) return undefined;
    const code = readFileSync(id, 'utf8');
    // These need the modules apart.
    if (/\bvi\.mock\(|import\.meta\.glob/.test(code)) return `import ${JSON.stringify(resolve(setup))};${code}`;
    const test = relative('.', id);
    return `import ${JSON.stringify(await bundle(test, `import './${setup}'; import './${test}';`))};`;
  },
};

export default defineConfig({
  plugins: [inOneFile],
  test: {
    include: ['tests/**/*.test.ts'],
    // Those in a browser need Chromium, Firefox and WebKit on the machine; a month in the game takes minutes.
    exclude: [
      ...(process.env.BROWSER_TESTS ? [] : ['tests/browser/**']),
      ...(process.env.PLAY_DAYS ? [] : ['tests/play/month.*.test.ts']),
    ],
    // The test files of one process share its libraries, which take long to load.
    isolate: false,
    setupFiles: ['tools/navigator.ts', 'tests/harness/fresh.ts'],
    server: { deps: { external: [/\.cache\//] } },
    // A browser takes its time on a busy machine.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // The client logs a lot; only a failed test shows it.
    silent: 'passed-only',
  },
});
