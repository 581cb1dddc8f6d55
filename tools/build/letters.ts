import { readFileSync } from 'node:fs';

const hex = (code: number) => `\\u${code.toString(16).padStart(4, '0')}`;

/** Finds letters that an OpenType font lacks. Those that it has are told with four hexadecimal digits each. */
export function missingIn(font: string): RegExp {
  const file = readFileSync(font);
  const word = (at: number) => file.readUInt16BE(at);
  const tables = Array.from({ length: word(4) }, (_, i) => 12 + i * 16);
  const names = file.readUInt32BE((tables.find((at) => file.toString('latin1', at, at + 4) === 'cmap') ?? 0) + 8);
  const lists = Array.from({ length: word(names + 2) }, (_, i) => names + file.readUInt32BE(names + 8 + i * 8));
  // It holds runs of letters: first the last one of each, then the first ones.
  const list = lists.find((at) => word(at) === 4);
  if (list === undefined) throw new Error(`${font} has no list of its letters`);
  const runs = word(list + 6) / 2;
  const known = Array.from({ length: runs }, (_, run) => {
    const last = word(list + 14 + run * 2);
    const first = word(list + 16 + (runs + run) * 2);
    return `${hex(first)}-${hex(last)}`;
  });
  // Nor is it asked for line ends, and for what stands where a file could not be read.
  return new RegExp(`[^\\n\\ufffd${known.join('')}]`, 'gu');
}
