import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { write } from './build/files.ts';
import { libraries, placeOf } from './build/libraries.ts';

/** Loads a module with all that it needs of the project as one file: hundreds of small ones take seconds. */
export async function bundled<T>(module: string): Promise<T> {
  const to = resolve('.cache/bundled', `${module}.mjs`);
  const { outputFiles } = await build({
    entryPoints: [module],
    outfile: to,
    bundle: true,
    write: false,
    platform: 'node',
    format: 'esm',
    target: 'node20',
    packages: 'external',
    sourcemap: 'inline',
    alias: Object.fromEntries(libraries.map((name) => [name, pathToFileURL(resolve(placeOf(name))).href])),
  });
  write(to, outputFiles[0]?.contents ?? '');
  return import(pathToFileURL(to).href);
}
