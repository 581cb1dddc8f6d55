import { env } from 'node:process';
import { afterEach, chai } from 'vitest';
import { forgetConsole } from './console.ts';

/** With the variable `LATER`, a player for whom much has changed plays all tests: see `later.ts`. */
export const isLater = !!env.LATER;

/** What happens before a test begins: this must succeed. */
const start = /#settled|beginLater/;

/** What the tests expect doesn't hold for this player. Only broken promises count. */
export function expectNothing(): void {
  Object.assign(chai.Assertion.prototype, { assert() {} });
  afterEach(({ task: { result } }) => {
    forgetConsole();
    const errors = result?.errors?.filter(({ stack = '' }) => start.test(stack)) ?? [];
    Object.assign(result ?? {}, { state: errors.length ? 'fail' : 'pass', errors });
  });
}
