import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { gzipSync } from 'node:zlib';
import { bundle, loadOf } from './build/client.ts';
import { filesIn } from './build/files.ts';
import { build } from './build/index.ts';
import { stamped } from './build/stamps.ts';

const page = 'dist/index.html';

/** Builds the resources and the client into `dist/`, which any web server and a phone shell can serve. */
await build();
const output = await bundle('index.html', { write: true });
const resources = stamped(readFileSync(page, 'utf8'), filesIn('resources'));
writeFileSync(page, resources.page);
for (const [file, name] of resources.names) {
  mkdirSync(dirname(`dist/${name}`), { recursive: true });
  writeFileSync(`dist/${name}`, readFileSync(file));
}
// For web servers that send what lies compressed beside a file. Pictures and music are compressed already.
for (const file of filesIn('dist').filter((name) => !/\.(webp|mp3)$/.test(name)))
  writeFileSync(`${file}.gz`, gzipSync(readFileSync(file), { level: 9 }));
console.log(`dist/ is ready. A visit loads ${Math.round(loadOf(output) / 1000)} KB of JavaScript.`);
