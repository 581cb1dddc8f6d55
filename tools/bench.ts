import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { availableParallelism, loadavg } from 'node:os';
import { build } from './build/index.ts';
import './headless.ts';

/** A measured value with its limit: milliseconds, or a ratio to the same work done another way. */
export interface Row {
  name: string;
  value: number;
  limit: number;
}

/** Measures a topic in a process of its own, because each leaves the client in another state. */
function measured(topic: string): boolean {
  return spawnSync(process.execPath, ['tools/run.mjs', 'bench', topic], { stdio: 'inherit' }).status === 0;
}

await build();
const tell = console.log;
// The client logs a lot.
console.log = console.warn = () => {};
const [only] = process.argv.slice(2);
const files = readdirSync('tools/bench').filter((file) => file.endsWith('.ts'));
let missed = false;
if (!only) for (const file of files) missed = !measured(file.replace('.ts', '')) || missed;
else {
  const measures: Record<string, () => Promise<Row[]>> = await import(`./bench/${only}.ts`);
  for (const measure of Object.values(measures))
    for (const { name, value, limit } of await measure()) {
      const over = value > limit;
      missed ||= over;
      tell(`${over ? 'MISSED' : 'ok    '} ${name.padEnd(64)} ${value.toFixed(2).padStart(6)}  limit ${limit}`);
    }
}

const busy = (loadavg()[0] ?? 0) / availableParallelism();
if (busy > 1 && !only)
  tell(`\nOthers use this machine too (${busy.toFixed(1)} programs wait for each processor): times are too long.`);
process.exit(missed ? 1 : 0);
