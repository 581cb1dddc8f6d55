import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import path, { dirname, join } from 'node:path';
import { parseEnv } from 'node:util';
import { afterEach, expect, test } from 'vitest';
import { PackedRows, type PackedTable } from '../../src/core/packedTables.ts';
import { faultsInWords } from '../../tools/build/markup.ts';
import { readTables } from '../../tools/build/tables/read.ts';
import { build } from '../../tools/build/tables.ts';

const folders: string[] = [];
afterEach(() => {
  for (const folder of folders.splice(0)) rmSync(folder, { recursive: true });
});

/** Writes tables into a folder of their own. Cells are separated by " | ". */
function write(files: Record<string, string | Buffer>): string {
  const root = mkdtempSync(join(tmpdir(), 'tables-'));
  folders.push(root);
  for (const [name, content] of Object.entries(files)) {
    mkdirSync(dirname(join(root, name)), { recursive: true });
    writeFileSync(
      join(root, name),
      typeof content !== 'string'
        ? content
        : content
            .replace(/^\n/, '')
            .replaceAll(/^ {2,}/gm, '')
            .replaceAll(/ ?\| ?/g, '\t'),
    );
  }
  return root;
}

function built(files: Record<string, string>) {
  const root = write(files);
  build(join(root, 'in'), root);
  return {
    root,
    rows: (table: string) => JSON.parse(readFileSync(join(root, `resources/excel/${table}.json`), 'utf8')),
    types: readFileSync(join(root, 'src/core/tables.gen.ts'), 'utf8'),
  };
}

function faultsIn(files: Record<string, string | Buffer>): string[] {
  const root = write(files);
  try {
    build(join(root, 'in'), root);
  } catch (error) {
    return (error as Error).message
      .replaceAll(`${join(root, 'in')}/`, '')
      .split('\n')
      .slice(1);
  }
  return [];
}

test.each([
  ['number', '-2.5', -2.5],
  ['number', '', 0],
  ['number?', '-', undefined],
  ['number?', '', 0],
  ['number[]', '3,5,8', [3, 5, 8]],
  ['number[]', '7', [7]],
  ['number[]', '', []],
  ['text', 'one\\ntwo', 'one\ntwo'],
  ['text', '', ''],
  ['flag', '1', true],
  ['flag', '0', false],
  ['flag', '', false],
  ['flag[]', '1,0', [true, false]],
  ['Thing', '2', 2],
  ['Thing', '', 0],
  ['Thing', '-1', -1],
  ['=id', '', 1],
])('a cell of the type %s with "%s" gets its value', (type, cell, value) => {
  const { rows } = built({
    'in/Thing.tsv': `id | it | end\nnumber | ${type} | number\nthing | it | end\n1 | ${cell} | 0\n2`,
  });
  expect(rows('Thing')[1]).toEqual({ id: 1, it: value, end: 0 });
});

test('rows come from several files, which name only the columns that they need', () => {
  const { rows, types } = built({
    'in/Shop.tsv': `
      id | owner | goods | rent
      number | text | number[] | number?
      shop | who runs it | what it sells | what it costs
      1 | Ann | 4,5 | 20`,
    'in/Shop/market.tsv': `
      owner | id
      Ben | 2`,
  });
  expect(rows('Shop')).toEqual({
    1: { id: 1, owner: 'Ann', goods: [4, 5], rent: 20 },
    2: { id: 2, owner: 'Ben', goods: [] },
  });
  expect(types).toContain('/** what it costs */\n    rent?: number;');
});

test('packed tables leave out words that languages have in common, and are complete again when they are read', () => {
  const { rows, root } = built({
    'in/Text.tsv': `
      id | china | english | tc | french | russian | arab
      number | words | words | words | words | words | words
      text | | | | | |
      1 | 好\${0} | good \${0} | 好\${0} | bon \${0}
      2 | OK | OK | OK | | | حسنًا`,
    'in/Shop.tsv': `
      id | level | open | goods | rent | last
      number | =id | flag | number[] | number? | text
      1 | | 1 | 4,5 | -
      7 | | | | 20 | end`,
  });
  expect(rows('Text')[1]).toMatchObject({ french: `bon \${0}`, russian: `good \${0}` });
  const all = readFileSync(join(root, 'resources/excel/english.json'), 'utf8');
  expect(all.match(/good \$/g)).toHaveLength(1);
  const packed: Record<string, PackedTable> = JSON.parse(all);
  for (const table of ['Text', 'Shop']) {
    const travelled = new PackedRows(packed[`resources/excel/${table}.json`] as PackedTable);
    for (const [id, row] of Object.entries<object>(rows(table))) {
      const { china, tc, ...theirs } = row as Record<string, unknown>;
      expect(travelled.find(id)).toEqual(theirs);
    }
  }
  const traditional = readFileSync(join(root, 'resources/excel/tc.json'), 'utf8');
  expect(traditional).toContain('好');
  expect(traditional).not.toMatch(/good |bon /);
});

test('a table whose source was deleted is deleted, too', () => {
  const { root } = built({ 'in/Shop.tsv': 'id\nnumber\nshop\n1', 'resources/excel/Old.json': '{}' });
  expect(readdirSync(join(root, 'resources/excel')).sort()).toEqual([
    'Shop.json',
    'china.json',
    'english.json',
    'first.json',
    'tc.json',
  ]);
});

test('all faults are listed at once, each with its file, line and column', () => {
  const rows = [
    ['1 | 1', 'id: 1 is already used in Shop.tsv:4'],
    [' | 1', 'id: is missing'],
    ['4 | 8', 'name: Text has no row 8'],
    ['5 | | yes', `open: "yes" isn't 1 or 0`],
    ['6 | | | 12a', `rank: "12a" isn't a number`],
    ['7 | | | -', "rank: can't be left out"],
    ['8 | | | | 1,2 | 102,8 | 9,9', 'costId: ItemCfg has no row 8; also in Shop/rows.tsv:17'],
    ['9 | | | | 1,2 | 102,7 | 9', 'costCount: has 1 entry, but costType has 2'],
    ['10 | | | | 3 | 1 | 1', 'costType: there is no kind 3'],
    ['11 | | | | | | | 26 | 8', 'house: Building has no row 8'],
    ['12 | | | | | | | 7 | 0', 'lock: there is no condition 7'],
    ['13 | | | | | | | | | resources/none.png', 'picture: there is no file resources/none.png'],
    ['17 | | | | | | | | | sign.png', "picture: sign.png doesn't begin with resources/"],
    ['18 | | | | | | | | | resources/tap.wav', "picture: resources/tap.wav isn't a picture"],
    ['14 | | | | | | | | | | 1,102', `price: "1,102" isn't a price: kind,id,count;kind,id,count`],
    // Reported with the first row that names it.
    ['15 | | | | | | | | | | 1,102,5;2,8,1', ''],
    ['16 | | | | | | | | | | | 16', 'again: must be empty, because it repeats id'],
  ];
  const files = {
    'in/Building.tsv': 'id\nnumber\nbuilding\n9',
    'in/CurrencyCfg.tsv': 'id\nnumber\ncurrency\n102',
    'in/ItemCfg.tsv': 'id\nnumber\nitem\n7',
    'in/Odd.tsv': 'id | it | list\nnumber | nonsense | number[] by it2\nrow\n1 | | | 3',
    'in/Shop.tsv': `
      id | name | open | rank | costType | costId | costCount | lock | house | picture | price | again
      number | Text | flag | number | kind[] | row[] by costType | number[] by costType | condition[] | row[] by lock | picture | costs | =id
      shop
      1 | 1 | 1 | 5 | 1,2 | 102,7 | 10,1 | 1,26 | 30,9 | resources/sign.png | 1,102,5;2,7,1 |`,
    'in/Shop/columns.tsv': 'id | colour\n20 | red',
    'in/Shop/rows.tsv': [
      'id | name | open | rank | costType | costId | costCount | lock | house | picture | price | again',
    ]
      .concat(rows.map(([row = '']) => row))
      .join('\n'),
    'in/Text.tsv': `
      id | china | tc | english
      number | words | words | words
      text
      1 | 买 | 買 | Buy
      2 | 买 | | Buy
      3 | 买\${0} | 買\${0} | Buy`,
    'resources/sign.png': '',
  };
  expect(faultsIn(files)).toEqual([
    'Odd.tsv:2 it: the type "nonsense" is unknown',
    'Odd.tsv:2 list: the type "number[] by it2" is unknown',
    'Odd.tsv:4: the row has 4 cells, but the first line names 3 columns',
    'Shop/columns.tsv:1 colour: there is no such column; Shop.tsv lists them all',
    ...rows.flatMap(([, fault], i) => (fault ? `Shop/rows.tsv:${i + 2} ${fault}` : [])),
    'Text.tsv:5 tc: is empty, but every text needs this language',
    'Text.tsv:6 english: must have the same placeholders, such as ${0}, as the Chinese text',
  ]);
});

const head = 'id | china | tc | english\nnumber | words | words | words\ntext\n';

test.each<[fault: string, name: string, content: string | Buffer]>([
  ['Text/new.csv: is not a table: only files that end in .tsv are read', 'Text/new.csv', 'id\n1'],
  ['Texts/new.tsv: its folder must have the name of a table', 'Texts/new.tsv', 'id\n1'],
  ['Text/new.tsv:1 tc: is there twice', 'Text/new.tsv', 'id | china | tc | english | tc\n1 | 好 | 好 | good | 好'],
  [
    'Text/new.tsv: is not in UTF-8; save it again in this encoding',
    'Text/new.tsv',
    Buffer.from('id\tchina\ttc\tenglish\n1\tOK\tOK\tcaf\xe9', 'latin1'),
  ],
  [
    'Text/new.tsv: is not in UTF-8; save it again in this encoding',
    'Text/new.tsv',
    Buffer.from('\ufeffid\tchina\ttc\tenglish\r1\t好\t好\tcafé', 'utf16le'),
  ],
  [
    'Text/new.tsv:2 english: a spreadsheet has added quotes; save the file as plain text. Quotes in a text are written “ and ”',
    'Text/new.tsv',
    'id | china | tc | english\n1 | 好 | 好 | "say ""yes"""',
  ],
])('%s', (fault, name, content) => {
  const shop = 'id | name\nnumber | Text\nshop\n1 | 1';
  expect(faultsIn({ 'in/Shop.tsv': shop, 'in/Text.tsv': head, [`in/${name}`]: content })).toEqual([fault]);
});

test('cells that have moved are reported as one mistake, and so is a column that a file lacks', () => {
  const names = 'id | name | width | height | quality | open';
  const files = {
    'in/House.tsv': `${names}\nnumber | text | amount | amount | 1..7 | flag\nhouse\n1 | Mill | 2 | 3 | 4 | 1`,
    'in/House/more.tsv': `${names}\n3 | 1 | Inn | x | 9 | 5`,
    'in/House/short.tsv': 'id | width | height\n4 | 2 | 3\n5 | 2 | 3',
  };
  expect(faultsIn(files)).toEqual([
    'House/more.tsv:2 width: "Inn" isn\'t a whole number of at least 1; 3 more cells are wrong, too: look for a missing or an extra tab',
    'House/short.tsv:1 quality: is missing, but every row needs it',
  ]);
});

test.each([
  ["<img src='resources/a.png' width='20'/> <font color='#ff0000'>2</font><br/>${0} &lt; 3 < 4", []],
  ['{0} left', ['{0} needs a $ before it']],
  ['$(0) and ${ 1} for $5', ["$(0) isn't a placeholder", "${ 1} isn't a placeholder"]],
  ['<fnt color="#ff0000">2</fnt>', [`<fnt color="#ff0000"> isn't a tag`]],
  ['2</fnt>', ["</fnt> isn't a tag"]],
  ['<font colour="#ff0000">2</font>', [`<font colour="#ff0000">: colour="#ff0000" isn't possible`]],
  ['<font color="red">2</font>', [`<font color="red">: color="red" isn't possible`]],
  ['<font color="${0}">2', ['a <font> or its </font> is missing']],
  ["<img src='resources/b.png'/>", ['there is no picture resources/b.png']],
  ['2<br', ["<br isn't a tag"]],
])('mistakes in the text %s', (words, faults) => {
  expect(faultsInWords(words, (url) => url === 'resources/a.png')).toEqual(
    faults.map((fault) => expect.stringContaining(fault)),
  );
});

test('all tables are found where paths have backslashes, as on Windows', () => {
  const here = { ...path };
  const read = () => [...readTables('content/tables', (...fault) => expect(fault).toEqual([])).keys()];
  const tables = read();
  try {
    // Node itself needs the others.
    const { basename, dirname, join, normalize, relative } = path.win32;
    Object.assign(path, { basename, dirname, join, normalize, relative });
    syncBuiltinESMExports();
    expect(read()).toEqual(tables);
  } finally {
    Object.assign(path, here);
    syncBuiltinESMExports();
  }
});

test('unencrypted connections lead to this machine only', () => {
  const tables = readTables('content/tables', () => {});
  const rows = (table: string) => [...(tables.get(table)?.rows.values() ?? [])].map(({ values }) => values);
  const { VITE_SERVER, VITE_NOTICE_HOST } = parseEnv(readFileSync('.env', 'utf8'));
  const logins = rows('LoginChannelCfg').flatMap((row) => [row.releaseLoginUrl, row.debugLoginUrl]);
  const servers = rows('ServerInfoConfig').map(
    (row) => row.host && `http${row.wws && row.https ? 's' : ''}://${row.host}`,
  );
  const open = [VITE_SERVER, VITE_NOTICE_HOST, ...logins, ...servers]
    .filter(Boolean)
    .map((url) => new URL(String(url)))
    .filter((url) => url.protocol !== 'https:' && url.hostname !== '127.0.0.1');
  expect(open).toEqual([]);
});
