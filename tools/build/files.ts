import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, normalize } from 'node:path';
import { codeOf, wordsOf } from '../../server/host/diskErrors.ts';

/** Unfinished files end with the number of the process that writes them. */
const unfinished = /\.\d+$/;

/** All files below a folder, or the file itself, always in the same order. On Windows, too, they come with slashes. */
export function filesIn(place: string): string[] {
  const stat = statSync(place, { throwIfNoEntry: false });
  if (!stat) return [];
  if (stat.isFile()) return [place];
  return readdirSync(place)
    .filter((name) => !unfinished.test(name))
    .sort()
    .flatMap((name) => filesIn(`${place}/${name}`));
}

/**
 * Writes a file under another name and renames it, so that nobody reads half a file when two builds run at once. A
 * file without a change is left alone.
 */
export function write(file: string, content: string | Uint8Array): void {
  const beside = `${file}.${process.pid}`;
  try {
    const now = Buffer.from(content);
    if (statSync(file, { throwIfNoEntry: false }) && readFileSync(file).equals(now)) return;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(beside, now);
    rename(beside, file);
  } catch (error) {
    // On a full disk a part of it is there.
    rmSync(beside, { force: true });
    throw new Error(`${file} can't be written: ${wordsOf(error)}.`);
  }
}

/** On Windows a virus scanner holds new files for a moment, and meanwhile they can't be renamed. */
function rename(from: string, to: string, tries = 40): void {
  try {
    renameSync(from, to);
  } catch (error) {
    if (!tries || !/^(EPERM|EACCES|EBUSY)$/.test(codeOf(error))) throw error;
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 50);
    rename(from, to, tries - 1);
  }
}

/** What a build wrote down for the next one. After a power cut the file may be empty, and all is built anew. */
export function remembered<T extends object>(file: string): Partial<T> {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return {};
  }
}

/** Removes all other files from a folder of built files, because their sources are gone. */
export function leaveOnly(files: Iterable<string>, folder: string): void {
  const kept = new Set([...files].map((file) => normalize(file)));
  for (const file of filesIn(folder)) if (!kept.has(normalize(file))) rmSync(file, { force: true });
}

/** Adds the file to errors, so that people know where to correct them. */
export function inFile<T>(file: string | null, act: () => T): T {
  try {
    return act();
  } catch (error) {
    const { message } = error as Error;
    throw new Error(message.includes(`${file}`) ? message : `${file}: ${message}`);
  }
}

/** The folders with the sources of built files. */
const sources: Readonly<Record<string, string>> = {
  image: 'content/art',
  music: 'content/sounds',
  spine: 'content/skeletons',
};

/** Says which source would add a missing built file. */
export function hint(address = ''): string {
  const [, folder = '', name] = /^resources\/(\w+)(\/.*)/.exec(address) ?? [];
  return sources[folder] ? `; to add it, create ${sources[folder]}${name}` : '';
}
