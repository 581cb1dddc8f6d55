import { readdirSync } from 'node:fs';
import { availableParallelism, loadavg } from 'node:os';
import { build } from './build/index.ts';
import './headless.ts';

/** What was measured: a ratio to the same work done another way, or milliseconds, and the most that it may be. */
export interface Row {
  name: string;
  value: number;
  limit: number;
}

await build();
const tell = console.log;
// The client logs a lot.
console.log = console.warn = () => {};
const wanted = process.argv.slice(2);
const topics = readdirSync('tools/bench').filter((file) => file.endsWith('.ts'));
let missed = false;
for (const topic of topics) {
  if (wanted.length && !wanted.includes(topic.replace('.ts', ''))) continue;
  const measures: Record<string, () => Promise<Row[]>> = await import(`./bench/${topic}`);
  for (const measure of Object.values(measures))
    for (const { name, value, limit } of await measure()) {
      const over = value > limit;
      missed ||= over;
      tell(`${over ? 'MISSED' : 'ok    '} ${name.padEnd(64)} ${value.toFixed(2).padStart(6)}  limit ${limit}`);
    }
}
const busy = (loadavg()[0] ?? 0) / availableParallelism();
if (busy > 1)
  tell(`\nOthers use this machine too (${busy.toFixed(1)} programs wait for each processor): times are too long.`);
process.exit(missed ? 1 : 0);
