import { cpSync } from 'node:fs';
import { bundle, loadOf } from './build/client.ts';
import { build } from './build/index.ts';

/** Builds the resources and the client into `dist/`, which any web server and a phone shell can serve. */
await build();
const output = await bundle('index.html', { write: true });
cpSync('resources', 'dist/resources', { recursive: true });
console.log(`dist/ is ready. A visit loads ${Math.round(loadOf(output) / 1000)} KB of JavaScript.`);
