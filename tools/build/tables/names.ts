import type { Report } from './faults.ts';
import type { Row, Table, Tables } from './read.ts';

/** The tables whose rows the code calls by names, as in `Say.amountOf`, and the column that explains each row. */
export const called = {
  Text: { as: 'Show', by: 'english' },
  TextTTS: { as: 'Say', by: 'english' },
  TextLoad: { as: 'ShowEarly', by: 'english' },
  TextTTSLoad: { as: 'SayEarly', by: 'english' },
  ResourceUI: { as: 'Picture', by: 'url' },
  ResourceMusic: { as: 'Sound', by: 'url' },
} as const;

/** The rows with a name, by what the code writes. */
export function namedRows(tables: Tables, report: Report): Map<string, Row> {
  const found = new Map<string, Row>();
  for (const [table, { as }] of Object.entries(called))
    for (const row of tables.get(table)?.rows.values() ?? []) {
      const { place, values } = row;
      if (!values.name) continue;
      const name = `${as}.${values.name}`;
      const other = found.get(name);
      if (other) report(place, 'name', `${values.name} is taken by ${other.place}`);
      else found.set(name, row);
    }
  return found;
}

/** Constants for the code. Editors show the words or the file behind each. */
export function enumsOf(tables: Tables): string {
  const all = Object.entries(called).map(([table, { as, by }]) => {
    const members = [...(tables.get(table)?.rows.values() ?? [])].flatMap(({ values }) => {
      const about = String(values[by]).replace(/\s+/g, ' ').replaceAll('*/', '');
      return values.name ? `  /** ${about} */\n  ${values.name} = ${values.id},\n` : [];
    });
    return `/** Rows of "${table}". */\nexport enum ${as} {\n${members.join('')}}\n`;
  });
  return all.join('');
}

/** The table as the game has it: names only help to read the code. */
export function withoutNames({ columns, rows }: Table): Table {
  const played = new Map<string, Row>();
  for (const [id, { place, values }] of rows) {
    const { name: _, ...others } = values;
    played.set(id, { place, values: others });
  }
  return { columns: columns.filter(({ name }) => name !== 'name'), rows: played };
}
