import { readFileSync } from 'node:fs';
import { filesIn, write } from './files.ts';

const from = 'content/tables';

type Value = number | string | boolean | Value[];

const read: Record<string, { ts: string; value: (cell: string) => Value }> = {
  number: { ts: 'number', value: Number },
  text: { ts: 'string', value: (cell) => cell.replaceAll('\\n', '\n') },
  flag: { ts: 'boolean', value: (cell) => cell === '1' },
  'number[]': { ts: 'readonly number[]', value: (cell) => (cell ? cell.split(',').map(Number) : []) },
  'text[]': { ts: 'readonly string[]', value: (cell) => (cell ? cell.split(',') : []) },
};

/** Each table's head gives its columns, their types and their meanings; the rows follow. */
export function build(): void {
  const types: string[] = [];
  for (const file of filesIn(from)) {
    const name = file.slice(from.length + 1, -'.tsv'.length);
    const [columns = [], kinds = [], meanings = [], ...rows] = readFileSync(file, 'utf8')
      .trimEnd()
      .split('\n')
      .map((line) => line.split('\t'));
    const table: Record<string, Record<string, Value>> = {};
    for (const cells of rows) {
      const row: Record<string, Value> = {};
      columns.forEach((column, i) => {
        const kind = read[kinds[i] ?? ''];
        if (!kind) throw new Error(`${file}: ${column} has the unknown type ${kinds[i]}`);
        if (cells[i] !== '-') row[column] = kind.value(cells[i] ?? '');
      });
      table[String(row.id)] = row;
    }
    write(`resources/excel/${name}.json`, JSON.stringify(table));
    const fields = columns.map((c, i) => `    /** ${meanings[i]} */\n    ${c}: ${read[kinds[i] ?? '']?.ts};`);
    types.push(`  ${name}: {\n${fields.join('\n')}\n  };`);
  }
  write('src/core/tables.gen.ts', `export interface Tables {\n${types.join('\n')}\n}\n`);
}
