import { execFile } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { isAbsolute, relative } from 'node:path';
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

/** Runs an installed program. Returns its output. */
function run(name: string, program: string, ...args: string[]): Promise<string> {
  return new Promise((resolve) => {
    execFile(process.execPath, [`node_modules/${program}`, ...args], { maxBuffer: 1 << 28 }, (error, out, errors) => {
      if (error) fail(`${name} failed:\n${out.replace(/^(\/|\w:).*\.ts\r?\n/gm, '')}${errors}`);
      resolve(out);
    });
  });
}

/** Without the types of Node, and without functions that the oldest browsers lack. */
const compilerOptions = { listFiles: true, types: [], lib: ['ES2022', 'DOM', 'DOM.Iterable'] };

/**
 * Checks the types of the last room together with only the rooms below it. On the server, features add to the types that
 * all rooms use, so there only the files are listed that a room needs.
 */
async function checkRoom(house: string, known: readonly string[]): Promise<void> {
  const room = `${house}/${known.at(-1)}`;
  const config = `.cache/rooms/${room.replace('/', '-')}.json`;
  const include = known.map((below) => `../../${house}/${below}`);
  write(config, JSON.stringify({ extends: '../../tsconfig.json', include, compilerOptions }));
  const only = house === 'server' ? ['--listFilesOnly'] : [];
  const seen = await run(`the room ${room}`, 'typescript/bin/tsc', '-p', config, ...only);
  for (const file of seen.split('\n').filter(isAbsolute)) {
    const place = relative(house, file).split(/[\\/]/)[0] as string;
    if (place !== '..' && !known.includes(place))
      fail(`${room} must not import ${relative('.', file)}, which is in a room above it`);
  }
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
await Promise.all([
  run('lint', '@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
  run('types', 'typescript/bin/tsc', '-p', '.'),
  ...Object.entries(houses).flatMap(([house, rooms]) => rooms.map((_, i) => checkRoom(house, rooms.slice(0, i + 1)))),
]);
