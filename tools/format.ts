import { spawnSync } from 'node:child_process';

const ran = spawnSync(
  process.execPath,
  ['node_modules/@biomejs/biome/bin/biome', 'check', '--write', ...process.argv.slice(2)],
  { stdio: 'inherit' },
);
process.exit(ran.status ?? 1);
