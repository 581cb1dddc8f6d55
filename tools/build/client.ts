import { gzipSync } from 'node:zlib';
import { build, type Plugin, type Rollup } from 'vite';

type Output = Rollup.RollupOutput['output'];

interface Options {
  readonly write: boolean;
  /** The folder for the result. */
  readonly to?: string;
  readonly plugins?: Plugin[];
}

/** Bundles the client, from its page or from modules with all that they export. */
export async function bundle(input: string | string[], { write, to, plugins }: Options): Promise<Output> {
  const preserveEntrySignatures = input === 'index.html' ? false : 'strict';
  const { output } = (await build({
    logLevel: 'warn',
    plugins,
    build: { write, outDir: to, emptyOutDir: true, rollupOptions: { input, preserveEntrySignatures } },
  })) as Rollup.RollupOutput;
  return output;
}

/** The bytes of all JavaScript, including parts that are loaded later. */
export const sizeOf = (output: Output): number =>
  output.reduce((sum, part) => sum + (part.type === 'chunk' ? gzipSync(part.code).length : 0), 0);

/** The compressed bytes of JavaScript that a visit loads before anything runs. */
export function loadOf(output: Output): number {
  const chunks = output.filter((part) => part.type === 'chunk');
  const needed = new Set(chunks.filter((chunk) => chunk.isEntry).map((chunk) => chunk.fileName));
  for (const name of needed)
    for (const other of chunks.find((c) => c.fileName === name)?.imports ?? []) needed.add(other);
  return chunks
    .filter((chunk) => needed.has(chunk.fileName))
    .reduce((sum, chunk) => sum + gzipSync(chunk.code).length, 0);
}
