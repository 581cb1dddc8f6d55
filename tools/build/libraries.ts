import { rmSync } from 'node:fs';
import { build as bundle } from 'esbuild';

/** Libraries of hundreds of files, which take long to load one by one. */
export const libraries = [
  'pixi.js',
  'pixi.js/graphics',
  'pixi.js/text',
  'pixi.js/sprite-nine-slice',
  'pixi.js/filters',
  '@esotericsoftware/spine-pixi-v8',
] as const;

/** Where a library lies that has been put together. */
export const placeOf = (library: string): string => `.cache/libraries/${library.replaceAll('/', '+')}.mjs`;

/** Puts each into one file for Node; what several of them share is there once. */
export async function build(): Promise<void> {
  rmSync('.cache/libraries', { recursive: true, force: true });
  await bundle({
    entryPoints: libraries.map((name) => ({ in: name, out: name.replaceAll('/', '+') })),
    outdir: '.cache/libraries',
    outExtension: { '.js': '.mjs' },
    bundle: true,
    splitting: true,
    format: 'esm',
    target: 'node20',
    mainFields: ['module', 'main'],
    platform: 'neutral',
  });
}
