import { defineConfig } from 'vite';

export default defineConfig({
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  // A missing resource is a 404, not the page.
  appType: 'mpa',
  build: { target: 'es2022' },
  // All that the client imports from outside, so that the first visit neither searches nor loads twice.
  optimizeDeps: {
    noDiscovery: true,
    include: [
      '@esotericsoftware/spine-pixi-v8',
      '@tweenjs/tween.js',
      'pixi.js',
      'pixi.js/filters',
      'pixi.js/graphics',
      'pixi.js/sprite-nine-slice',
      'pixi.js/text',
      'protobufjs/minimal.js',
    ],
  },
  server: { watch: { ignored: ['**/resources/**', '**/dist/**', '**/.cache/**'] } },
});
