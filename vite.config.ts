import { createHash } from 'node:crypto';
import { defineConfig, type IndexHtmlTransformResult } from 'vite';
import { numbered } from './tools/build/numbered.ts';
import { titled } from './tools/build/titled.ts';
import { emptied } from './tools/build/unused.ts';
import { oldest } from './tools/settings.ts';

/** Says what the page may load, and from where: code and files from its own place, answers from any server. */
function guard(page: string): IndexHtmlTransformResult {
  // Of the code that stands in the page itself, each piece is known by its content.
  const own = [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, code = '']) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`,
  );
  const content = [
    "default-src 'self'",
    `script-src 'self' ${own.join(' ')}`,
    "connect-src 'self' http: https: ws: wss:",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data:",
  ].join('; ');
  return [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' }];
}

export default defineConfig({
  plugins: [
    { name: 'without unused', enforce: 'pre', load: emptied },
    { name: 'numbered', enforce: 'pre', transform: (code, id) => (id.endsWith('.ts') ? numbered(code) : undefined) },
    { name: 'titled', transformIndexHtml: titled },
    { name: 'guarded', transformIndexHtml: guard },
  ],
  // The client runs from any folder of any web server, and in a phone shell.
  base: './',
  // "npm run bench" weighs it.
  build: {
    target: oldest,
    minify: 'terser',
    terserOptions: { compress: { passes: 2 } },
    chunkSizeWarningLimit: 2000,
    // Whoever hands out the game hands out the licences of its libraries, too.
    license: { fileName: 'licences.md' },
  },
});
