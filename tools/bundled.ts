import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'esbuild';
import { write } from './build/files.ts';
import { libraries, placeOf } from './build/libraries.ts';
import { settings } from './settings.ts';

/**
 * Puts some code into one file, with all that it needs of the project: one by one, hundreds of small files take
 * seconds to load. Answers the file.
 */
export async function bundle(name: string, code: string): Promise<string> {
  const to = resolve('.cache/bundled', `${name}.js`);
  const { outputFiles } = await build({
    stdin: { contents: code, resolveDir: '.' },
    outfile: to,
    bundle: true,
    write: false,
    // Faults are in the error.
    logLevel: 'silent',
    platform: 'node',
    format: 'esm',
    target: 'node20',
    packages: 'external',
    sourcemap: 'inline',
    // The files are there, and a failure shows them.
    sourcesContent: false,
    alias: Object.fromEntries(libraries.map((library) => [library, pathToFileURL(resolve(placeOf(library))).href])),
    define: settings(),
  });
  write(to, outputFiles[0]?.contents ?? '');
  return to;
}

/** Loads a module from such a file. */
export const bundled = async <T>(module: string): Promise<T> =>
  import(pathToFileURL(await bundle(module, `export * from './${module}';`)).href);
