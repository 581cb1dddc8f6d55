import { spawn } from 'node:child_process';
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

/** Measures a topic in a process of its own, because each leaves the client in another state. Returns its misses. */
function measured(topic: string): Promise<string[]> {
  const run = spawn(process.execPath, ['tools/run.mjs', 'bench', topic], { stdio: ['ignore', 'pipe', 'inherit'] });
  let told = '';
  run.stdout.setEncoding('utf8').on('data', (text) => {
    told += text;
    process.stdout.write(text);
  });
  return new Promise((resolve) => {
    run.once('close', (code) => {
      const missed = told.match(/^MISSED.*/gm);
      resolve(missed ?? (code ? [`MISSED ${topic}, which ended with an error`] : []));
    });
  });
}

/** This topic takes minutes but little work, so it runs beside the others. */
const LONG = 'screens';
/** These measure parts of a millisecond, so they run alone. */
const FINE = ['crowd', 'town'];

async function measureAll(): Promise<string[]> {
  const topics = readdirSync('tools/bench').flatMap((file) => /(.*)\.ts$/.exec(file)?.[1] ?? []);
  const long = measured(LONG);
  const missed: string[] = [];
  for (const topic of topics.filter((topic) => topic !== LONG && !FINE.includes(topic)))
    missed.push(...(await measured(topic)));
  missed.push(...(await long));
  for (const topic of FINE) missed.push(...(await measured(topic)));
  return missed;
}

await build();
const tell = console.log;
// The client logs a lot.
console.log = console.warn = () => {};
const [only] = process.argv.slice(2);
let hasMissed = false;
if (only) {
  const measures: Record<string, () => Promise<Row[]>> = await import(`./bench/${only}.ts`);
  for (const measure of Object.values(measures))
    for (const { name, value, limit } of await measure()) {
      const over = value > limit;
      hasMissed ||= over;
      tell(`${over ? 'MISSED' : 'ok    '} ${name.padEnd(64)} ${value.toFixed(2).padStart(6)}  limit ${limit}`);
    }
} else {
  const missed = await measureAll();
  hasMissed = missed.length > 0;
  tell(hasMissed ? `\n${missed.join('\n')}` : '\nNothing was missed.');
}

const busy = (loadavg()[0] ?? 0) / availableParallelism();
if (busy > 1 && !only)
  tell(`\nOthers use this machine too (${busy.toFixed(1)} programs wait for each processor): times may be too long.`);
process.exit(hasMissed ? 1 : 0);
