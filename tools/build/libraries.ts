import { rmSync } from 'node:fs';
import { build as bundle } from 'esbuild';
import { filesIn } from './files.ts';
import { idlePatterns } from './unused.ts';

/** Libraries of hundreds of files, which would load slowly one by one. */
export const libraries = [
  'pixi.js',
  'pixi.js/graphics',
  'pixi.js/text',
  'pixi.js/sprite-nine-slice',
  'pixi.js/filters',
  '@esotericsoftware/spine-pixi-v8',
] as const;

/** The address of a bundled library. */
export const placeOf = (library: string): string => `.cache/libraries/${library.replaceAll('/', '+')}.mjs`;

/** Bundles each library into one file for Node. Parts that several need are there once. */
export async function build(): Promise<void> {
  const files = ['pixi.js', '@esotericsoftware'].flatMap((name) => filesIn(`node_modules/${name}`));
  const idle = idlePatterns(files.map((file) => `/${file}`));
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
    // PixiJS needs a browser's navigator when it is loaded.
    banner: {
      js: "Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node' }, configurable: true });",
    },
  });
}
