import { afterAll, vi } from 'vitest';

/**
 * The test files of one process share its libraries, which take long to load, but nothing of the project's own:
 * each finds its modules new.
 */
afterAll(() => void vi.resetModules());
