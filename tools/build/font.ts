import { readFileSync } from 'node:fs';
import { write } from './files.ts';

/** Copies the game's font, the small fonts with its Latin characters, plain and bold, which are loaded first, and the licence. */
export function build(): void {
  write('resources/font/Latin.otf', readFileSync('content/font/NotoSansCJKsc-latin.otf'));
  write('resources/font/LatinBold.otf', readFileSync('content/font/NotoSansCJKsc-bold.otf'));
  write('resources/font/SourceHanSansCN-Normal.otf', readFileSync('content/font/NotoSansCJKsc-subset.otf'));
  write('resources/font/OFL.txt', readFileSync('content/font/OFL.txt'));
}
