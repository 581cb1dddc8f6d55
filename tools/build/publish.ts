import { appendFileSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Plugin, Rollup } from 'vite';
import { bundle } from './client.ts';
import { filesIn } from './files.ts';
import { stamped } from './stamps.ts';

/** The licences of pictures and fonts. Vite writes those of the libraries. */
const licences = ['content/art/LICENSE-fluent-emoji.txt', 'content/font/OFL.txt'];

/** Writes the client with its resources into a folder, for any web server or phone shell. */
export async function publish(to: string, ...plugins: Plugin[]): Promise<Rollup.RollupOutput['output']> {
  const output = await bundle('index.html', { write: true, to, plugins });
  const page = `${to}/index.html`;
  const resources = stamped(readFileSync(page, 'utf8'), filesIn('resources'));
  writeFileSync(page, resources.page);
  for (const [file, name] of resources.names) {
    mkdirSync(dirname(`${to}/${name}`), { recursive: true });
    writeFileSync(`${to}/${name}`, readFileSync(file));
  }
  for (const file of licences) appendFileSync(`${to}/licences.md`, `\n---\n\n${readFileSync(file, 'utf8')}`);
  // Compressed copies, which web servers can send instead. Pictures and music are already compressed.
  for (const file of filesIn(to).filter((name) => !/\.(webp|mp3)$/.test(name)))
    writeFileSync(`${file}.gz`, gzipSync(readFileSync(file), { level: 9 }));
  return output;
}
