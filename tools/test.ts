import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { availableParallelism, cpus } from 'node:os';
import { relative } from 'node:path';
import { env, stdout } from 'node:process';
import { setTimeout as sleep } from 'node:timers/promises';
import { filesIn, leaveOnly } from './build/files.ts';
import { build } from './build/index.ts';

const given = process.argv.slice(2);
const wanted = given.filter((arg) => !arg.startsWith('-'));
const tests = filesIn('tests').filter((file) => file.endsWith('.test.ts'));
const count = tests.filter((file) => !wanted.length || wanted.some((part) => file.includes(part))).length;

/** A few files share a process, because each process loads the libraries anew. The month of play has its own. */
const filesInOne = env.PLAY_DAYS ? 1 : 4;
/** Milliseconds that all cores together have rested. */
const rest = () => cpus().reduce((sum, { times }) => sum + times.idle, 0);
const [rested, start] = [rest(), Date.now()];
await sleep(200);
/** Cores without work. The machine's load would still count a build that ended a minute ago. */
const free = (rest() - rested) / (Date.now() - start);
/** On a busy machine more processes would only wait for each other. */
const most = Number(env.VITEST_MAX_WORKERS) || availableParallelism();
const workers = String(Math.ceil(Math.min(count / filesInOne, most, Math.max(free, most / 3))));

await build();
// Removes the bundles of deleted files.
const bundles = '.cache/bundled';
leaveOnly(
  filesIn(bundles).filter((file) => existsSync(relative(bundles, file).replace(/\.js$/, ''))),
  bundles,
);
const ran = spawnSync(process.execPath, ['node_modules/vitest/vitest.mjs', 'run', ...given], {
  stdio: 'inherit',
  // Otherwise a file, too, gets the signs for colours.
  env: { ...env, ...(!stdout.isTTY && { NO_COLOR: '1' }), VITEST_MAX_WORKERS: workers },
});
process.exit(ran.status ?? 1);
