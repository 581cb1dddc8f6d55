import { env } from 'node:process';
import { beforeEach } from 'vitest';
import { useRandom } from '../../src/engine/random.ts';
import '../../tools/headless.ts';
import { watchConsole } from './console.ts';
import { dice } from './dice.ts';
import { expectNothing, isLater } from './unchecked.ts';

watchConsole();
if (isLater) expectNothing();
// Otherwise a test could fail now and then, by chance.
beforeEach(() => useRandom(dice(Number(env.SEED ?? 1))));
