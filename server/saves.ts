import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs';
import { dirname } from 'node:path';
import { clock } from '../src/engine/clock.ts';
import { SIGN } from './doors.ts';
import { readState } from './world.ts';

/** What keeps the game from running, in plain words. */
export class Hindrance extends Error {}

const causes: Readonly<Record<string, string>> = {
  ENOSPC: 'the disk is full',
  EDQUOT: 'the disk is full',
  EACCES: 'this user has no right to it',
  EPERM: 'this user has no right to it',
  EROFS: 'this disk can only be read',
  EEXIST: 'its folder is a file',
  ENOTDIR: 'its folder is a file',
  EISDIR: 'a folder has this name',
};

/** The file that remembers the players. */
export class Saves {
  constructor(private readonly file: string) {}

  /** What was saved; nothing at first. A damaged file is put aside. */
  read(): string | undefined {
    if (!existsSync(this.file)) return;
    const saved = this.#orSay('read from', () => readFileSync(this.file, 'utf8'));
    try {
      readState(saved);
      return saved;
    } catch {
      const aside = `${this.file}.damaged-${clock.now}`;
      renameSync(this.file, aside);
      console.error(`${this.file} is damaged. It was kept as ${aside}, and the game begins anew.`);
    }
  }

  /** Whatever happens to the machine meanwhile, the file holds the old state or the new one. */
  readonly write = (state: string): void =>
    this.#orSay('saved in', () => {
      mkdirSync(dirname(this.file), { recursive: true });
      const beside = `${this.file}.new`;
      writeFileSync(beside, state, { flush: true });
      renameSync(beside, this.file);
      if (process.platform !== 'win32') flushFolder(dirname(this.file));
    });

  /** Two games with one file would erase each other's players, so the second one doesn't start. */
  async claim(): Promise<void> {
    if (!existsSync(this.#note)) return;
    const address = readFileSync(this.#note, 'utf8');
    const isRunning = await fetch(address, { signal: AbortSignal.timeout(3000) }).then(
      async (answer) => address.endsWith(SIGN + (await answer.text())),
      // A game that was halted may go on.
      (error) => error.name === 'TimeoutError',
    );
    if (isRunning) throw new Hindrance(`Another game is running with ${this.file}. Play there, or stop it first.`);
  }

  /** Notes where the game that has this file can be asked. */
  hold(port: number, sign: string): void {
    writeFileSync(this.#note, `http://127.0.0.1:${port}${SIGN}${sign}`);
  }

  /** Whoever runs the game can do something about its disk, when the words say what. */
  #orSay<T>(what: string, act: () => T): T {
    try {
      return act();
    } catch (error) {
      const { code = '', message } = error as NodeJS.ErrnoException;
      throw new Hindrance(`The game can't be ${what} ${this.file}: ${causes[code] ?? message}.`);
    }
  }

  get #note(): string {
    return `${this.file}.running`;
  }
}

/** The new name of a file is only safe when its folder is. */
function flushFolder(folder: string): void {
  const handle = openSync(folder, 'r');
  fsyncSync(handle);
  closeSync(handle);
}
