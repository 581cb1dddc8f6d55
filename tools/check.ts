import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { relative } from 'node:path';
import { filesIn, write } from './build/files.ts';
import { build } from './build/index.ts';

/** The rooms of the client from the ground up: each knows those before it, never those behind it. */
const rooms = ['engine', 'core', 'rules', 'net', 'managers', 'map', 'panels'];

let failed = false;

function run(name: string, command: string, ...args: string[]): string {
  const ran = spawnSync('npx', [command, ...args], { encoding: 'utf8', maxBuffer: 1 << 28 });
  if (ran.status !== 0) {
    failed = true;
    console.error(`${name} failed:\n${ran.stdout}${ran.stderr}`);
  }
  return ran.stdout;
}

await build();
run('lint', 'biome', 'check', '--error-on-warnings');
run('types', 'tsc', '-p', '.');
rooms.forEach((room, i) => {
  const below = rooms.slice(0, i + 1).filter((r) => existsSync(`src/${r}`) && filesIn(`src/${r}`).length);
  if (!below.includes(room)) return;
  const config = `.cache/rooms/${room}.json`;
  write(
    config,
    JSON.stringify({
      extends: '../../tsconfig.json',
      include: below.map((r) => `../../src/${r}`),
      compilerOptions: { listFiles: true, types: [] },
    }),
  );
  const seen = run(`the room ${room}`, 'tsc', '-p', config).split('\n');
  for (const file of seen.filter((f) => f.includes('/src/') && !f.includes('node_modules'))) {
    const place = relative('src', file).split('/')[0] as string;
    if (below.includes(place) || place.startsWith('..')) continue;
    failed = true;
    console.error(`src/${room} reaches up to src/${relative('src', file)}`);
  }
});
process.exit(failed ? 1 : 0);
