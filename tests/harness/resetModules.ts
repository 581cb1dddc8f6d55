import { afterAll, vi } from 'vitest';

/**
 * Test files of one process share the libraries, which load slowly, and the game if they play it. Other modules of the
 * project are loaded again.
 */
afterAll(() => {
  vi.restoreAllMocks();
  vi.resetModules();
});
