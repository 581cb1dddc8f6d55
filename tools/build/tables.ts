import { write } from './files.ts';
import { checkTables } from './tables/check.ts';
import { readTables, type Table } from './tables/read.ts';
import { toTypeScript } from './tables/type.ts';

/** Turns the tables into the files that the game loads and the types of their rows, once nothing is wrong with any of them. */
export function build(from = 'content/tables', to = '.'): void {
  const faults: string[] = [];
  const report = (place: string, column: string, fault: string) =>
    faults.push(`${place}${column && ` ${column}`}: ${fault}`);
  const tables = readTables(from, report);
  checkTables(tables, to, report);
  if (faults.length) {
    const { compare } = new Intl.Collator('en', { numeric: true });
    throw new Error(`The data tables have faults:\n${faults.sort(compare).join('\n')}`);
  }
  const all: Record<string, unknown> = {};
  for (const [name, { rows }] of tables) {
    const byId = Object.fromEntries([...rows].map(([id, { values }]) => [id, values]));
    all[`resources/excel/${name}.json`] = byId;
    write(`${to}/resources/excel/${name}.json`, JSON.stringify(byId));
  }
  // So that the client can fetch them in one go.
  write(`${to}/resources/excel/all.json`, JSON.stringify(all));
  write(`${to}/src/core/tables.gen.ts`, typesOf(tables));
}

function typesOf(tables: ReadonlyMap<string, Table>): string {
  const rows = [...tables].map(([name, { columns }]) => {
    const types = new Map(columns.map((column) => [column.name, column.type]));
    const members = columns.map(({ name, type, meaning }) => {
      const { optional, ...of } = types.get(type.same ?? '') ?? type;
      return `    /** ${meaning} */\n    ${name}${optional ? '?' : ''}: ${toTypeScript({ optional, ...of })};\n`;
    });
    return `  ${name}: {\n${members.join('')}  };\n`;
  });
  return `export interface Tables {\n${rows.join('')}}\nexport const tableNames = ${JSON.stringify([...tables.keys()])} as const;\n`;
}
