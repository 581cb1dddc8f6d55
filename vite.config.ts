import { defineConfig, type Plugin } from 'vite';

/**
 * What libraries bring along and the client never runs: figures written as JSON, another loader for figures,
 * and whole numbers beyond those of JavaScript, which are optional.
 */
const unused = /\/(spine-core\/dist\/SkeletonJson|spine-pixi-v8\/dist\/assets\/\w+Loader|long\/umd\/index)\.js$/;
const withoutUnused: Plugin = {
  name: 'without unused',
  enforce: 'pre',
  load: (id) => (unused.test(id) ? 'export class SkeletonJson {}' : undefined),
};

export default defineConfig({
  plugins: [withoutUnused],
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  // "npm run bench" weighs it.
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
});
