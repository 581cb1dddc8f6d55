import { existsSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { reasons } from '../../server/turn/refusal.ts';
import { filesIn } from '../../tools/build/files.ts';

/** The code without its comments, by file. */
const sources = new Map(
  ['src', 'server']
    .flatMap(filesIn)
    // An engineer who tries the walking map brings its files.
    .filter((file) => !file.includes('walking'))
    .filter((file) => !file.endsWith('.gen.ts'))
    .map((file) => [file, readFileSync(file, 'utf8').replace(/\/\*.*?\*\/|(?<!:)\/\/[^\n]*/gs, '')]),
);

/** Ids have at least five digits. A number that something is added to, as in "910000 + quality", is not one. */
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

/** The code up to the next comma, bracket or semicolon that is not within brackets. */
function given(code: string): string {
  let depth = 0;
  const end = [...code].findIndex((letter) => {
    if (!depth && /[,);]/.test(letter)) return true;
    depth += Number('([{'.includes(letter)) - Number(')]}'.includes(letter));
    return false;
  });
  return code.slice(0, end);
}

/** Code that names rows of a table, where the type checker would not miss them. */
const places = /\bclickAudio = |\b(?:getString|getExcelData|findRow)\('(\w+)', /g;

function* uses(code: string): Iterable<readonly [table: string, ids: readonly string[]]> {
  for (const { 0: start, 1: table = 'ResourceMusic', index } of code.matchAll(places)) {
    const words = given(code.slice(index + start.length, index + start.length + 500));
    const names = (words.match(/\b[A-Z][A-Z\d_]+\b/g) ?? []).flatMap((name) => named.get(name) ?? []);
    yield [table, [...(words.match(ids) ?? []), ...names]];
  }
}

test('every row that the code looks up exists', () => {
  const missing = [...sources].flatMap(([file, code]) =>
    [...uses(code)].flatMap(([table, ids]) =>
      ids.filter((id) => !(id in rows(table))).map((id) => `${file}: ${table} has no row ${id}`),
    ),
  );
  expect(missing).toEqual([]);
});

test('every other number in the code that looks like an id is one, and every file that the code names exists', () => {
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

test('the game has words for every reason for which the server refuses something', () => {
  const wordless = Object.entries(reasons).filter(([, code]) => !(code in rows('TextErrorCode')));
  expect(wordless.map(([reason, code]) => `TextErrorCode has no row ${code} for "${reason}"`)).toEqual([]);
});
