import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { type BuildOptions, build } from 'esbuild';
import { write } from './build/files.ts';
import { libraries, placeOf } from './build/libraries.ts';
import { settings } from './settings.ts';

/** Options for bundles that run in Node. */
export const forNode = (): BuildOptions => ({
  bundle: true,
  // The error contains all messages.
  logLevel: 'silent',
  platform: 'node',
  format: 'esm',
  target: 'node20',
  packages: 'external',
  sourcemap: 'inline',
  // The source files exist, and stack traces show them.
  sourcesContent: false,
  alias: Object.fromEntries(libraries.map((library) => [library, pathToFileURL(resolve(placeOf(library))).href])),
  define: settings(),
});

/** Bundles some code with its project files, which would load slowly one by one. Returns the file. */
export async function bundle(name: string, code: string): Promise<string> {
  const to = resolve('.cache/bundled', `${name}.js`);
  const stdin = { contents: code, resolveDir: '.' };
  const { outputFiles } = await build({ ...forNode(), stdin, outfile: to, write: false });
  write(to, outputFiles[0]?.contents ?? '');
  return to;
}

export const bundled = async <T>(module: string): Promise<T> =>
  import(pathToFileURL(await bundle(module, `export * from './${module}';`)).href);
