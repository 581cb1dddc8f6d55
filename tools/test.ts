import { spawnSync } from 'node:child_process';
import { build } from './build/index.ts';

await build();
const ran = spawnSync('npx', ['vitest', 'run', ...process.argv.slice(2)], { stdio: 'inherit' });
process.exit(ran.status ?? 1);
