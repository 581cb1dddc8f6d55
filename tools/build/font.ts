import { readFileSync } from 'node:fs';
import { write } from './files.ts';

/** The game's font, at the address that every text names, and its licence, which travels with it. */
export function build(): void {
  write('resources/font/SourceHanSansCN-Normal.otf', readFileSync('content/font/NotoSansCJKsc-subset.otf'));
  write('resources/font/OFL.txt', readFileSync('content/font/OFL.txt'));
}
