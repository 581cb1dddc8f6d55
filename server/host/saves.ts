import {
  closeSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname } from 'node:path';
import Database from 'libsql';
import { clock } from '../../src/engine/clock.ts';
import { nextDay } from '../../src/rules/days.ts';
import { codeOf, wordsOf } from './diskErrors.ts';
import { kinds, type Row, type Store } from './store.ts';

/** A reason why the game can't run, in plain words. */
export class CannotRun extends Error {}

/** Another game uses the file. */
export class RunsAlready extends CannotRun {}

/** Error codes of a damaged file. "ERROR" is one whose description of its tables makes no sense. */
const damages = /^SQLITE_(NOTADB|CORRUPT|CONSTRAINT|ERROR)/;

const tables = kinds.map(
  (kind) =>
    `CREATE TABLE IF NOT EXISTS ${kind} (id INTEGER PRIMARY KEY, state TEXT NOT NULL CHECK (json_valid(state)));`,
);

/** Locks the file for this game, and checks it. Prepared statements would keep a damaged file open. */
const OPEN = `
  PRAGMA locking_mode = EXCLUSIVE;
  PRAGMA journal_mode = WAL;
  BEGIN EXCLUSIVE;
  CREATE TEMP TABLE health (word TEXT CHECK (word = 'ok'));
  INSERT INTO health SELECT quick_check FROM pragma_quick_check;
  ${tables.join('\n  ')}
  UPDATE time SET state = state;
  COMMIT;`;

/** The milliseconds from midnight to the nightly copy, when few people play. */
const NIGHT = 14_400_000;

/** The database that remembers the players. */
export class Saves implements Store {
  /** The file's path without its ending. */
  readonly #name: string;
  readonly #db: Database.Database;

  constructor(private readonly file: string) {
    this.#name = file.replace(/\.db$/, '');
    this.#db = this.#orSay(() => this.#open());
  }

  *read(kind: Row['kind']): Iterable<Row> {
    // A damaged letter in a text would make the library end the whole process. In bytes it does no harm.
    const rows = this.#db.prepare(`SELECT id, CAST(state AS BLOB) AS state FROM ${kind} ORDER BY id`).iterate();
    for (const { id, state } of rows as Iterable<{ id: number; state: ArrayBuffer }>)
      yield { kind, id, state: Buffer.from(state).toString() };
  }

  /** Keeps all of these rows or none, even if the machine stops meanwhile. */
  write(rows: readonly Row[]): void {
    this.#orSay(() => {
      this.#db.exec('BEGIN');
      try {
        for (const { kind, id, state } of rows) this.#db.prepare(`REPLACE INTO ${kind} VALUES (?, ?)`).run(id, state);
        this.#db.exec('COMMIT');
      } finally {
        // After a full disk the transaction is over already.
        if (this.#db.inTransaction) this.#db.exec('ROLLBACK');
      }
    });
  }

  /** Makes a copy, in case the file is damaged one day, unless there is one since the last night. */
  copy(): void {
    const nextCopy = (ms: number) => nextDay(ms - NIGHT);
    // After the machine's clock was set back, the last copy seems to come from the future.
    if (existsSync(this.#copy) && nextCopy(statSync(this.#copy).mtimeMs) === nextCopy(clock.now)) return;
    const beside = `${this.#copy}.new`;
    try {
      // The copy of a new town would have to do until the next night, and there is nothing in it yet.
      if (!kinds.some((kind) => this.#db.prepare(`SELECT id FROM ${kind}`).get())) return;
      writeFileSync(beside, '', { mode: 0o600 });
      this.#db.prepare('VACUUM INTO ?').run(beside);
      const handle = openSync(beside, 'r+');
      fsyncSync(handle);
      closeSync(handle);
      renameSync(beside, this.#copy);
    } catch (error) {
      console.error(`No copy of ${this.file} could be made: ${wordsOf(error)}.`);
      rmSync(beside, { force: true });
    }
  }

  /** Brings the newest changes into the file itself, so that the file alone is the whole town. */
  end(): void {
    try {
      this.#db.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    } catch (error) {
      console.error(`${this.file} alone lacks the newest changes: ${wordsOf(error)}. Copy ${this.file}-wal with it.`);
    }
  }

  get #copy(): string {
    return `${this.#name}-yesterday.db`;
  }

  #open(): Database.Database {
    const { file } = this;
    mkdirSync(dirname(file), { recursive: true });
    const isThere = existsSync(file) && statSync(file).size > 0;
    if (!isThere && existsSync(this.#copy)) {
      console.error(`The game goes on as it was kept at ${statSync(this.#copy).mtime.toLocaleString()}.`);
      // The journal belongs to the damaged file and doesn't fit this one.
      rmSync(`${file}-wal`, { force: true });
      renameSync(this.#copy, file);
    }
    closeSync(openSync(file, 'a', 0o600));
    const db = new Database(file);
    try {
      db.exec(OPEN);
      return db;
    } catch (error) {
      db.close();
      if (!damages.test(codeOf(error))) throw error;
    }
    putAside(file);
    if (!existsSync(this.#copy)) console.error('There is no copy, so all players begin anew.');
    return this.#open();
  }

  /** Explains errors of the disk in plain words, so that the player can do something about them. */
  #orSay<T>(act: () => T): T {
    try {
      return act();
    } catch (error) {
      if (codeOf(error).startsWith('SQLITE_BUSY'))
        throw new RunsAlready(`Another game is running with ${this.file}. Play there, or stop it first.`);
      throw new CannotRun(`The game can't be saved in ${this.file}: ${wordsOf(error)}.`);
    }
  }
}

/** Moves a damaged file aside. */
function putAside(file: string): void {
  const aside = `${file}.damaged-${clock.now}`;
  for (const part of ['', '-wal']) if (existsSync(file + part)) renameSync(file + part, aside + part);
  console.error(`${file} is damaged. It was kept as ${aside}, and the game does without it.`);
}
