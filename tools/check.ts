import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { relative } from 'node:path';
import { write } from './build/files.ts';
import { build } from './build/index.ts';

/** The rooms of the client from the ground up. Each knows only those before it. */
const rooms = ['engine', 'core', 'rules', 'net', 'managers', 'map', 'panels'].filter((room) =>
  existsSync(`src/${room}`),
);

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

/** Checks the types of a room together with only the rooms below it. */
async function checkRoom(room: string, i: number): Promise<void> {
  const known = rooms.slice(0, i + 1);
  const config = `.cache/rooms/${room}.json`;
  const include = known.map((below) => `../../src/${below}`);
  write(config, JSON.stringify({ extends: '../../tsconfig.json', include, compilerOptions }));
  const seen = await run(`the room ${room}`, 'typescript/bin/tsc', '-p', config);
  for (const file of seen.split('\n').filter((line) => line.includes('/src/') && !line.includes('node_modules'))) {
    const place = relative('src', file).split(/[\\/]/)[0] as string;
    if (!known.includes(place)) fail(`src/${room} reaches up to src/${relative('src', file)}`);
  }
}

await build();
await Promise.all([
  run('lint', '@biomejs/biome/bin/biome', 'check', '--error-on-warnings'),
  run('types', 'typescript/bin/tsc', '-p', '.'),
  ...rooms.map(checkRoom),
]);
