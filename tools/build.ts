import { loadOf } from './build/client.ts';
import { build } from './build/index.ts';
import { publish } from './build/publish.ts';
import { settings } from './settings.ts';

settings();
const server = process.env.VITE_SERVER;
if (server && !/^https?:\/\/[^/]+$/.test(server)) {
  console.error(
    `VITE_SERVER in .env is "${server}". It must look like https://play.example, without anything after the name.`,
  );
  process.exit(1);
}
await build();
const output = await publish('dist');
console.log(`dist/ is ready. A visit loads ${Math.round(loadOf(output) / 1000)} KB of JavaScript.
Its players log in at ${server || 'this machine: set VITE_SERVER in .env before you put it on the web'}.`);
