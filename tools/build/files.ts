import { mkdirSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

/** All files below a folder, or the file itself, in a steady order. */
export function filesIn(place: string): string[] {
  const stat = statSync(place, { throwIfNoEntry: false });
  if (!stat) return [];
  if (stat.isFile()) return [place];
  return readdirSync(place)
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
