import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { filesIn } from '../../tools/build/files.ts';

/** What takes the number of a row first, and the table of each. */
const calls: Readonly<Record<string, string>> = {
  text: 'Text',
  showTip: 'Text',
  spoken: 'TextTTS',
  publicTTS: 'TextTTS',
  lockTTS: 'TextTTS',
  early: 'TextLoad',
  earlySpoken: 'TextTTSLoad',
  uiPicture: 'ResourceUI',
  playEffectById: 'ResourceMusic',
  playBGM: 'ResourceMusic',
};

/** The code without its comments, by file. */
const sources = new Map(
  filesIn('src')
    // Whoever tries the walking map brings its files.
    .filter((file) => !file.includes('walking'))
    .filter((file) => !file.endsWith('.gen.ts'))
    .map((file) => [file, readFileSync(file, 'utf8').replace(/\/\*.*?\*\/|(?<!:)\/\/[^\n]*/gs, '')]),
);

/** Ids have five digits and more. One that is counted on from, as in "910000 + quality", is none. */
const ids = /(?<![\w.#'"]|[+*/-] ?)\d{5,}(?![\w.]| [+*/-])/g;

const tables = new Map<string, object>();
function rows(table: string): object {
  const known = tables.get(table) ?? JSON.parse(readFileSync(`resources/excel/${table}.json`, 'utf8'));
  tables.set(table, known);
  return known;
}

/** Ids that a file has given names: "const REFUSE = 10011". */
const named = new Map(
  [...sources.values()].flatMap((code) =>
    Array.from(code.matchAll(/\bconst ([A-Z][A-Z\d_]+) = (\d{5,})\b/g), ([, name = '', id = '']) => [name, id]),
  ),
);

/** The first thing in brackets from here on, or what is set up to the semicolon. */
function given(code: string): string {
  let depth = 0;
  const end = [...code].findIndex((letter) => {
    if (!depth && /[,);]/.test(letter)) return true;
    depth += Number('([{'.includes(letter)) - Number(')]}'.includes(letter));
    return false;
  });
  return code.slice(0, end);
}

/** Every place in the code that names rows, with the table and the ids. */
function* uses(code: string): Iterable<readonly [table: string, ids: readonly string[]]> {
  const starts = new RegExp(
    `\\b(${Object.keys(calls).join('|')})\\(|\\bclickAudio = |\\b(?:getString|getExcelData|findRow)\\('(\\w+)', `,
    'g',
  );
  for (const { 0: start, 1: call = '', 2: table, index } of code.matchAll(starts)) {
    const words = given(code.slice(index + start.length, index + start.length + 500));
    const names = (words.match(/\b[A-Z][A-Z\d_]+\b/g) ?? []).flatMap((name) => named.get(name) ?? []);
    yield [table ?? calls[call] ?? 'ResourceMusic', [...(words.match(ids) ?? []), ...names]];
  }
}

test('every text, sound and picture that the code names is there', () => {
  const missing = [...sources].flatMap(([file, code]) =>
    [...uses(code)].flatMap(([table, ids]) =>
      ids.filter((id) => !(id in rows(table))).map((id) => `${file}: ${table} has no row ${id}`),
    ),
  );
  expect(missing).toEqual([]);
});

test('whatever else in the code looks like an id is one, and files that it names are there', () => {
  const all = filesIn('resources/excel').map((file) => rows(file.slice('resources/excel/'.length, -'.json'.length)));
  const pictures = JSON.parse(readFileSync('resources/image/index.json', 'utf8'));
  const missing = [...sources].flatMap(([file, code]) => [
    ...(code.match(ids) ?? []).filter((id) => !all.some((table) => id in table)).map((id) => `${file}: ${id}`),
    ...(code.match(/(?<=['`])resources\/[\w/.-]+\.\w+(?=['`])/g) ?? [])
      .filter((url) => !(url in pictures) && !existsSync(url))
      .map((url) => `${file}: ${url}`),
  ]);
  expect(missing).toEqual([]);
});
