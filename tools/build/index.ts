import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, statSync } from 'node:fs';
import { onAllCores } from './cores.ts';
import { filesIn, remembered, write } from './files.ts';

/** A part of the build. */
interface Step {
  /** The module beside this one, which is loaded only when there is work to do. */
  readonly name: string;
  /** Files and folders. If none of them has changed, the step is skipped. */
  readonly reads: readonly string[];
  /** Files that exist after the step has run, one in each place to which it writes. */
  readonly writes: readonly string[];
}

const steps: readonly Step[] = [
  {
    name: 'libraries',
    reads: ['package-lock.json', 'tools/build/libraries.ts', 'tools/build/unused.ts'],
    writes: ['.cache/libraries/pixi.js.mjs'],
  },
  {
    name: 'proto',
    reads: ['proto', 'tools/build/proto.ts'],
    writes: ['src/net/proto.gen.ts'],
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
      'tools/build/webp.ts',
      'tools/build/cores.ts',
      'package-lock.json',
    ],
    writes: ['resources/image/index.json'],
  },
  {
    name: 'title',
    reads: ['content/art', 'content/skeletons', 'tools/build/title.ts'],
    writes: ['.cache/title.svg', '.cache/row.svg'],
  },
  {
    name: 'skeletons',
    reads: [
      'content/skeletons',
      'content/art/draw.ts',
      'content/art/people',
      'content/art/town',
      'tools/build/skeletons.ts',
      'tools/build/pictures.ts',
      'tools/build/figures.ts',
      'tools/build/unused.ts',
      'tools/build/skel.ts',
      'tools/build/atlas.ts',
      'tools/build/webp.ts',
      'tools/build/cores.ts',
    ],
    writes: ['resources/spine/girl.skel'],
  },
  {
    name: 'sounds',
    reads: ['content/sounds', 'tools/build/sounds.ts'],
    writes: ['resources/music/tap.wav'],
  },
  {
    name: 'map',
    reads: ['content/map', 'tools/build/map.ts'],
    writes: ['resources/map/hometaild.json'],
  },
  {
    name: 'font',
    reads: ['content/font', 'tools/build/font.ts'],
    writes: ['resources/font/SourceHanSansCN-Normal.otf', 'resources/font/LatinBold.otf'],
  },
  {
    name: 'tables',
    reads: [
      'content/tables',
      'content/font',
      'content/map',
      'src/core/languages.ts',
      'src/core/packedTables.ts',
      'src/rules',
      'tools/build/tables.ts',
      'tools/build/tables',
      'tools/build/markup.ts',
      'tools/build/missingCharacters.ts',
      'resources/image',
      'resources/music',
      'resources/spine',
    ],
    writes: ['resources/excel/Text.json', 'src/core/tables.gen.ts'],
  },
  {
    name: 'prefabs',
    reads: [
      'content/prefabs',
      'content/art',
      'src/engine',
      'src/core/PanelConfig.ts',
      'src/core/named.gen.ts',
      'src/core/builtInTexts.ts',
      'src/core/resourceLists.ts',
      'resources/image/index.json',
      'resources/spine',
      'resources/excel',
      'tools/build/prefabs.ts',
      'tools/build/prefabs',
      'tools/build/markup.ts',
    ],
    writes: ['resources/prefabs/all.json', 'src/core/screens.gen.ts'],
  },
];

const hasRun = ({ writes }: Step): boolean => writes.every((file) => existsSync(file));

const memory = '.cache/build.json';

/** The state of the files that a step has read: size and time, which are quick to compare, and content. */
interface State {
  readonly seen: string;
  readonly content: string;
}

/** Builds what changed since the last time. Faults end the program. */
export async function build(): Promise<void> {
  try {
    await update();
  } catch (error) {
    // Plain errors are faults of the content or of the disk, with their files. All others are errors of the build itself.
    if ((error as Error).constructor !== Error) throw error;
    console.error(`\n${(error as Error).message}\n`);
    process.exit(1);
  }
}

/** The same for a program that goes on after faults. */
export async function update(): Promise<void> {
  // After a power cut files that were just written may be empty. Then what was written down about them doesn't hold.
  const built = ['.cache/libraries', 'resources', ...steps.flatMap(({ writes }) => writes)].flatMap(filesIn);
  if (built.some((file) => !statSync(file).size)) rmSync('.cache', { recursive: true, force: true });
  if (!steps.every(hasRun)) console.log('Building the game. The first time this takes up to a minute.');
  const known = remembered<Record<string, State>>(memory);
  const take = async (step: Step): Promise<void> => {
    const { name, reads } = step;
    const files = reads.flatMap(filesIn);
    const seen = hash(files, (file) => `${statSync(file).mtimeMs} ${statSync(file).size}`);
    const last = known[name];
    if (last?.seen === seen && hasRun(step)) return;
    const content = hash(files, (file) => readFileSync(file));
    if (last?.content !== content || !hasRun(step)) await run(name);
    known[name] = { seen, content };
    write(memory, JSON.stringify(known, null, 2));
  };
  // These steps read only people's files. The others also read built ones.
  await Promise.all(steps.filter(({ reads }) => !reads.some(isBuilt)).map(take));
  for (const step of steps.filter(({ reads }) => reads.some(isBuilt))) await take(step);
}

const isBuilt = (place: string): boolean => place.startsWith('resources');

async function run(name: string): Promise<void> {
  const start = Date.now();
  // In a process of its own, because a long step would hold up the others.
  await onAllCores(`tools/build/${name}.ts`, 'build', [[]]);
  console.log(`built ${name} in ${Date.now() - start} ms`);
}

function hash(files: readonly string[], of: (file: string) => string | Buffer): string {
  const all = createHash('sha256');
  for (const file of files) all.update(`\n${file} `).update(of(file));
  return all.digest('hex');
}
