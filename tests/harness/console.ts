import { format } from 'node:util';
import { afterEach, beforeEach } from 'vitest';

const real = { log: console.log, warn: console.warn, error: console.error };
let said: string[] = [];
/** What the client has logged: much, so it is written out only where a test fails. */
let logged: unknown[][] = [];
let expected: (string | RegExp)[] = [];

/** Every start warns which build it is. */
const BUILD = '更新时间';

/** Lets the client warn or report an error with this text, and fails the test if it does not. */
export function expectConsole(text: string | RegExp): void {
  expected.push(text);
}

const fits = (line: string, text: string | RegExp) =>
  typeof text === 'string' ? line.includes(text) : text.test(line);

/** A warning or error that a test did not expect fails it. */
beforeEach(({ onTestFailed }) => {
  said = [];
  expected = [];
  logged = [];
  const own = logged;
  onTestFailed(() => {
    for (const parts of own) real.log(...parts);
  });
  console.log = (...parts: unknown[]) => void own.push(parts);
  console.warn = console.error = (...parts: unknown[]) => void said.push(format(...parts));
});

afterEach(() => {
  Object.assign(console, real);
  const surprises = said.filter((line) => ![BUILD, ...expected].some((text) => fits(line, text)));
  const missing = expected.filter((text) => !said.some((line) => fits(line, text)));
  if (surprises.length) throw new Error(`Unexpected on the console:\n${surprises.join('\n')}`);
  if (missing.length) throw new Error(`Missing on the console:\n${missing.join('\n')}`);
});
