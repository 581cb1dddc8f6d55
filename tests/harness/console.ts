import { format } from 'node:util';
import { afterEach, beforeEach } from 'vitest';

const real = { log: console.log, warn: console.warn, error: console.error };
let said: string[] = [];
/** The client's log, which is printed only after a failed test. */
let logged: unknown[][] = [];
let expected: (string | RegExp)[] = [];

/** Each start warns about its build. */
const BUILD = '更新时间';

/** Allows a warning or error with this text, and fails the test if it doesn't come. */
export function expectConsole(text: string | RegExp): void {
  expected.push(text);
}

const fits = (line: string, text: string | RegExp) =>
  typeof text === 'string' ? line.includes(text) : text.test(line);

/** Warnings and errors so far that the test doesn't expect. */
export const surprises = (): string[] => said.filter((line) => ![BUILD, ...expected].some((text) => fits(line, text)));

export const expectsErrors = (): boolean => expected.length > 0;

/** A run that ends early says only a part of what it expects, and its log is of no use. */
export function forgetConsole(): void {
  said = [];
  expected = [];
  logged.length = 0;
}

/** Unexpected warnings and errors fail the tests of a file. */
export function watchConsole(): void {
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
    const unexpected = surprises();
    const missing = expected.filter((text) => !said.some((line) => fits(line, text)));
    if (unexpected.length) throw new Error(`Unexpected on the console:\n${unexpected.join('\n')}`);
    if (missing.length) throw new Error(`Missing on the console:\n${missing.join('\n')}`);
  });
}
