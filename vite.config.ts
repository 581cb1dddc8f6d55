import { defineConfig } from 'vite';
import { emptied } from './tools/build/unused.ts';

export default defineConfig({
  plugins: [{ name: 'without unused', enforce: 'pre', load: emptied }],
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  // "npm run bench" weighs it.
  build: {
    target: ['es2022', 'safari15'],
    minify: 'terser',
    terserOptions: { compress: { passes: 2 } },
    chunkSizeWarningLimit: 2000,
  },
});
