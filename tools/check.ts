import { execFile } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { filesIn, write } from './build/files.ts';
import { build } from './build/index.ts';
import { namedRows } from './build/tables/names.ts';
import { readTables } from './build/tables/read.ts';

/** The rooms of client and server from the ground up. Each knows only those before it. */
const houses = {
  src: ['engine', 'core', 'rules', 'net', 'managers', 'map', 'panels'],
  server: ['turn', 'rules', 'features', 'host'],
};

/** Reports a fault. The check continues, so that all are reported at once. */
function fail(fault: string): void {
  process.exitCode = 1;
  console.error(fault);
}

interface Run {
  readonly title: string;
  readonly faults: readonly string[];
}

/** Runs an installed program. */
function run(title: string, program: string, ...args: string[]): Promise<Run> {
  return new Promise((resolve) => {
    execFile(process.execPath, [`node_modules/${program}`, ...args], { maxBuffer: 1 << 28 }, (error, out, errors) => {
      // A line that is indented belongs to the one before it.
      resolve({ title, faults: error ? `${out}${errors}`.trimEnd().split(/\r?\n(?=\S)/) : [] });
    });
  });
}

/**
 * Reports each import that leads to a room above, where it stands. The server may use the client's code, but not the
 * client that of the server.
 */
function checkImports(house: string, known: readonly string[]): void {
  const room = `${house}/${known.at(-1)}`;
  for (const file of filesIn(room)) {
    const code = readFileSync(file, 'utf8');
    for (const { 1: path = '', index } of code.matchAll(/\b(?:from|import)[ (]'(\..+?)'/g)) {
      const [there = '', place = ''] = join(dirname(file), path).split(/[\\/]/);
      if (there === house ? known.includes(place) : house === 'server') continue;
      const line = code.slice(0, index).split('\n').length;
      fail(`${file}:${line}: ${room} must not import from ${there}/${place}, only from the rooms below it`);
    }
  }
}

/** Without the types of Node, and without functions that the oldest browsers lack. */
const compilerOptions = { types: [], lib: ['ES2022', 'DOM', 'DOM.Iterable'] };

/** Checks the types of the client's last room together with only the rooms below it. */
function checkRoom(known: readonly string[]): Promise<Run> {
  const room = `src/${known.at(-1)}`;
  const config = `.cache/rooms/${room.replace('/', '-')}.json`;
  const include = known.map((below) => `../../src/${below}`);
  write(config, JSON.stringify({ extends: '../../tsconfig.json', include, compilerOptions }));
  return run(`${room} without the rooms above it`, 'typescript/bin/tsc', '-p', config);
}

/** Reports names such as `Say.amountOf` that stayed in the tables when the code no longer needed them. */
function checkNames(): void {
  const files = ['src', 'content/prefabs', 'tests'].flatMap(filesIn).filter((file) => /(?<!\.gen)\.ts$/.test(file));
  const used = new Set(files.flatMap((file) => readFileSync(file, 'utf8').match(/\b[A-Z]\w+\.\w+/g) ?? []));
  for (const [name, { place }] of namedRows(readTables('content/tables', fail), fail))
    if (!used.has(name)) fail(`${place} name: no code uses ${name}; leave the cell empty`);
}

await build();
checkNames();
for (const [house, rooms] of Object.entries(houses))
  for (const i of rooms.keys()) checkImports(house, rooms.slice(0, i + 1));
const runs = await Promise.all([
  run('types', 'typescript/bin/tsc', '-p', '.'),
  run('lint ("npm run format" fixes most of it)', '@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
  ...houses.src.map((_, i) => checkRoom(houses.src.slice(0, i + 1))),
]);
// Each file is checked again with every room above its own.
const reported = new Set<string>();
for (const { title, faults } of runs) {
  const others = faults.filter((fault) => !reported.has(fault));
  if (others.length) fail(`${title}:\n${others.join('\n')}\n`);
  for (const fault of faults) reported.add(fault);
}
