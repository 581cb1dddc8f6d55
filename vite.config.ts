import { defineConfig } from 'vite';

export default defineConfig({
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  // "npm run bench" weighs it.
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
});
