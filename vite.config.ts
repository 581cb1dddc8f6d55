import { defineConfig } from 'vite';

export default defineConfig({
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  build: { target: 'es2022' },
});
