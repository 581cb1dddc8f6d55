import { afterAll, vi } from 'vitest';

/** Test files of one process share the libraries, which load slowly, but load the project's own modules anew. */
afterAll(() => void vi.resetModules());
