// Runs each command, which is the file of its name beside this one; a folder of the same name has its parts. It needs
// only Node, and installs the rest first. Some systems still bring Node 12, which must be able to read this file to say
// that it is too old: so there is no newer syntax, such as "await" outside functions.
import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

const { node } = process.versions;
if (node.localeCompare('20.19', 'en', { numeric: true }) < 0) {
  console.error(`\n  The game needs Node 20.19 or newer; this is ${node}. You find newer ones at nodejs.org.\n`);
  process.exit(1);
}

const root = fileURLToPath(new URL('..', import.meta.url));
process.chdir(root);
// The compiler would go by the name that the shell has for the folder, which can be that of a link.
process.env.PWD = process.cwd();

const stamp = 'node_modules/.installed';

/**
 * Changes with the wanted libraries, with those that people install themselves, which npm writes down in its own list,
 * and with the system, as some folders are shared by two.
 */
function libraries() {
  const lists = ['package-lock.json', 'node_modules/.package-lock.json'].filter((file) => existsSync(file));
  const all = [process.platform, process.arch, ...lists.map((file) => readFileSync(file, 'utf8'))];
  return createHash('sha256').update(all.join()).digest('hex');
}

async function install() {
  console.log("Installing the game's libraries.");
  // Windows finds npm only through a shell.
  const npm =
    process.platform === 'win32'
      ? spawn('npm ci', { stdio: 'inherit', shell: true })
      : spawn('npm', ['ci'], { stdio: 'inherit' });
  // Neither Ctrl+C nor a closed window ends npm while it unpacks, and it would get in the way of the next start.
  const end = () => npm.kill('SIGKILL');
  const signals = ['SIGINT', 'SIGTERM', 'SIGHUP'];
  for (const signal of signals) process.on(signal, end);
  const [status] = await once(npm, 'exit');
  for (const signal of signals) process.off(signal, end);
  if (status !== 0) process.exit(status || 1);
  mkdirSync('node_modules', { recursive: true });
  writeFileSync(stamp, libraries());
}

async function run() {
  // npm calls this when it has installed all, also for people who start it by hand.
  if (process.argv[2] === 'installed') return writeFileSync(stamp, libraries());
  if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== libraries()) await install();
  const [command = 'start'] = process.argv.splice(2, 1);
  // From here on Node can read TypeScript.
  await import('tsx');
  await import(`./${command}.ts`);
}

run();
