import { defineConfig } from 'vite';
import { emptied } from './tools/build/unused.ts';

/** What the page may load, and from where: code and files from its own place, answers from any server. */
const policy = [
  "default-src 'self'",
  "connect-src 'self' http: https: ws: wss:",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data:",
].join('; ');
const guard = { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: policy } };

export default defineConfig({
  plugins: [
    { name: 'without unused', enforce: 'pre', load: emptied },
    { name: 'guarded', transformIndexHtml: () => [{ ...guard, injectTo: 'head-prepend' }] },
  ],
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
