import { spawnSync } from 'node:child_process';
import { build } from './build/index.ts';

await build();
const ran = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)], {
  stdio: 'inherit',
});
process.exit(ran.status ?? 1);
