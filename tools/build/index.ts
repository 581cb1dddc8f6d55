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
    name: 'protocol',
    reads: ['proto', 'tools/build/proto.ts'],
    writes: 'src/net/proto.gen.ts',
    load: () => import('./proto.ts'),
  },
  {
    name: 'tables',
    reads: ['content/tables', 'tools/build/tables.ts'],
    writes: 'src/core/tables.gen.ts',
    load: () => import('./tables.ts'),
  },
  {
    name: 'prefabs',
    reads: ['content/prefabs', 'src/engine', 'tools/build/prefabs.ts'],
    writes: 'resources/prefabs/index.json',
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
