import { readFileSync } from 'node:fs';
import { write } from './files.ts';

/** The game's font, its few Latin letters once more in a file that comes at once, and its licence, which travels with it. */
export function build(): void {
  write('resources/font/Latin.otf', readFileSync('content/font/NotoSansCJKsc-latin.otf'));
  write('resources/font/SourceHanSansCN-Normal.otf', readFileSync('content/font/NotoSansCJKsc-subset.otf'));
  write('resources/font/OFL.txt', readFileSync('content/font/OFL.txt'));
}
