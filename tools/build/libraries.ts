import { rmSync } from 'node:fs';
import { build as bundle } from 'esbuild';
import { filesIn } from './files.ts';
import { idlePatterns } from './unused.ts';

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
  const files = ['pixi.js', '@esotericsoftware'].flatMap((name) => filesIn(`node_modules/${name}`));
  const idle = idlePatterns(files.map((file) => `/${file.replaceAll('\\', '/')}`));
  if (idle.length) throw new Error(`tools/build/unused.ts: no module is called ${idle.join(', nor ')}`);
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
