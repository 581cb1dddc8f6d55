import { createHash } from 'node:crypto';
import { existsSync, readFileSync, statSync } from 'node:fs';
import { filesIn, write } from './files.ts';

/** One part of the build: what it reads, what it writes, and how. */
interface Step {
  readonly name: string;
  /** Files and folders; when none of them changed, the step rests. */
  readonly reads: readonly string[];
  /** A file that is there once the step has run. */
  readonly writes: string;
  /** The module that does it, loaded only when it has work to do. */
  readonly load: () => Promise<{ build(): void | Promise<void> }>;
}

const steps: readonly Step[] = [
  {
    name: 'libraries',
    reads: ['package-lock.json', 'tools/build/libraries.ts'],
    writes: '.cache/libraries/pixi.js.mjs',
    load: () => import('./libraries.ts'),
  },
  {
    name: 'protocol',
    reads: ['proto', 'tools/build/proto.ts'],
    writes: 'src/net/proto.gen.ts',
    load: () => import('./proto.ts'),
  },
  {
    name: 'pictures',
    reads: [
      'content/art',
      'content/map',
      'content/skeletons',
      'content/tables/TerrainUnlock',
      'tools/build/pictures.ts',
      'tools/build/atlas.ts',
      'tools/build/png.ts',
      'package-lock.json',
    ],
    writes: 'resources/image/index.json',
    load: () => import('./pictures.ts'),
  },
  {
    name: 'skeletons',
    reads: [
      'content/skeletons',
      'content/art/draw.ts',
      'content/art/people',
      'content/art/town',
      'tools/build/skeletons.ts',
      'tools/build/skel.ts',
      'tools/build/atlas.ts',
      'tools/build/png.ts',
    ],
    writes: 'resources/spine/girl.skel',
    load: () => import('./skeletons.ts'),
  },
  {
    name: 'sounds',
    reads: ['content/sounds', 'tools/build/sounds.ts'],
    writes: 'resources/music/tap.wav',
    load: () => import('./sounds.ts'),
  },
  {
    name: 'map',
    reads: ['content/map', 'tools/build/map.ts'],
    writes: 'resources/map/hometaild.json',
    load: () => import('./map.ts'),
  },
  {
    name: 'font',
    reads: ['content/font', 'tools/build/font.ts'],
    writes: 'resources/font/SourceHanSansCN-Normal.otf',
    load: () => import('./font.ts'),
  },
  {
    name: 'tables',
    reads: [
      'content/tables',
      'tools/build/tables.ts',
      'tools/build/tables',
      'resources/image',
      'resources/music',
      'resources/spine',
    ],
    writes: 'src/core/tables.gen.ts',
    load: () => import('./tables.ts'),
  },
  {
    name: 'prefabs',
    reads: [
      'content/prefabs',
      'content/art',
      'src/engine',
      'src/core/PanelConfig.ts',
      'resources/image/index.json',
      'resources/excel',
      'tools/build/prefabs.ts',
      'tools/build/prefabs',
    ],
    writes: 'resources/prefabs/all.json',
    load: () => import('./prefabs.ts'),
  },
];

const memory = '.cache/build.json';

/** Builds what changed since the last time. */
export async function build(): Promise<void> {
  const known: Record<string, string> = existsSync(memory) ? JSON.parse(readFileSync(memory, 'utf8')) : {};
  for (const step of steps) {
    const state = fingerprint(step.reads);
    if (known[step.name] === state && existsSync(step.writes)) continue;
    const start = Date.now();
    await (await step.load()).build();
    known[step.name] = state;
    write(memory, JSON.stringify(known, null, 2));
    console.log(`built ${step.name} in ${Date.now() - start} ms`);
  }
}

function fingerprint(places: readonly string[]): string {
  const hash = createHash('sha256');
  for (const file of places.flatMap(filesIn)) {
    const { mtimeMs, size } = statSync(file);
    hash.update(`${file} ${mtimeMs} ${size}\n`);
  }
  return hash.digest('hex');
}
