import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    include: ['tests/**/*.test.ts'],
    // Those in a browser need Chromium on the machine.
    exclude: process.env.BROWSER_TESTS ? [] : ['tests/browser/**'],
    // What files would share otherwise is put away by the first of these.
    isolate: false,
    setupFiles: ['tests/harness/fresh.ts', 'tools/headless.ts', 'tests/harness/console.ts'],
    // A browser takes its time on a busy machine.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // The client logs a lot; only a failed test shows it.
    silent: 'passed-only',
  },
});
