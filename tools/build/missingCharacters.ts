import { readFileSync } from 'node:fs';

const hex = (code: number) => `\\u${code.toString(16).padStart(4, '0')}`;

/** A pattern for the characters that an OpenType font lacks. */
export function missingIn(font: string): RegExp {
  const file = readFileSync(font);
  const word = (at: number) => file.readUInt16BE(at);
  const tables = Array.from({ length: word(4) }, (_, i) => 12 + i * 16);
  const names = file.readUInt32BE((tables.find((at) => file.toString('latin1', at, at + 4) === 'cmap') ?? 0) + 8);
  const lists = Array.from({ length: word(names + 2) }, (_, i) => names + file.readUInt32BE(names + 8 + i * 8));
  // The list has ranges of characters: first the last one of each, then the first ones.
  const list = lists.find((at) => word(at) === 4);
  if (list === undefined) throw new Error(`${font} is damaged, or not a font: it doesn't list its characters`);
  const runs = word(list + 6) / 2;
  const known = Array.from({ length: runs }, (_, run) => {
    const last = word(list + 14 + run * 2);
    const first = word(list + 16 + (runs + run) * 2);
    return `${hex(first)}-${hex(last)}`;
  });
  // Line ends need no glyph, and neither does the mark for text that couldn't be read.
  return new RegExp(`[^\\n\\ufffd${known.join('')}]`, 'gu');
}
