import { loadOf } from './build/client.ts';
import { build } from './build/index.ts';
import { publish } from './build/publish.ts';

await build();
const output = await publish('dist');
console.log(`dist/ is ready. A visit loads ${Math.round(loadOf(output) / 1000)} KB of JavaScript.`);
