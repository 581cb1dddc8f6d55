import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, normalize } from 'node:path';

/** A file that is still being written has the number of its process at the end of its name. */
const unfinished = /\.\d+$/;

/** All files below a folder, or the file itself, in a steady order. */
export function filesIn(place: string): string[] {
  const stat = statSync(place, { throwIfNoEntry: false });
  if (!stat) return [];
  if (stat.isFile()) return [place];
  return readdirSync(place)
    .filter((name) => !unfinished.test(name))
    .sort()
    .flatMap((name) => filesIn(join(place, name)));
}

/**
 * Writes beside the place and renames, so that nobody reads half a file when two builds run at once.
 * A file that would not change is left alone.
 */
export function write(file: string, content: string | Uint8Array): void {
  const now = Buffer.from(content);
  if (statSync(file, { throwIfNoEntry: false }) && readFileSync(file).equals(now)) return;
  mkdirSync(dirname(file), { recursive: true });
  const beside = `${file}.${process.pid}`;
  writeFileSync(beside, now);
  renameSync(beside, file);
}

/** Takes away what lies in a folder of built files and is none of these: its source is gone. */
export function leaveOnly(files: Iterable<string>, folder: string): void {
  const kept = new Set([...files].map((file) => normalize(file)));
  for (const file of filesIn(folder)) if (!kept.has(file)) rmSync(file, { force: true });
}

/** Tells a fault with the file in which it is to be mended. */
export function inFile<T>(file: string | null, act: () => T): T {
  try {
    return act();
  } catch (error) {
    const { message } = error as Error;
    throw new Error(message.includes(`${file}`) ? message : `${file}: ${message}`);
  }
}
