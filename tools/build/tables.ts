import { join } from 'node:path';
import { firstTables, type PackedTable, translations } from '../../src/core/packedTables.ts';
import { leaveOnly, write } from './files.ts';
import { checkTables } from './tables/check.ts';
import { Faults } from './tables/faults.ts';
import { called, enumsOf, namedRows, withoutNames } from './tables/names.ts';
import { checkOrder } from './tables/order.ts';
import { pack } from './tables/pack.ts';
import { checkReach } from './tables/reach.ts';
import { readTables, type Table } from './tables/read.ts';
import { teach } from './tables/recipes.ts';
import { checkTown } from './tables/town.ts';
import { toTypeScript } from './tables/type.ts';

/** Writes the tables as files for the game, with the types of their rows, if there are no faults. */
export function build(from = 'content/tables', to = '.'): void {
  const faults = new Faults();
  const unread = new Faults();
  const read = readTables(from, faults.report, unread.report);
  // The rows of such a file would be missing in many places.
  unread.end();
  namedRows(read, faults.report);
  const tables = new Map([...read].map(([name, table]) => [name, name in called ? withoutNames(table) : table]));
  teach(tables);
  checkTables(tables, to, faults.report);
  checkOrder(tables, faults.report);
  checkTown(tables, faults.report);
  checkReach(tables, faults.report);
  faults.end();
  const folder = join(to, 'resources/excel');
  const first: Record<string, PackedTable> = {};
  const others: Record<string, PackedTable> = {};
  for (const [name, table] of tables) {
    const byId = Object.fromEntries([...table.rows].map(([id, { values }]) => [id, values]));
    write(`${folder}/${name}.json`, JSON.stringify(byId));
    (firstTables.includes(name as never) ? first : others)[`resources/excel/${name}.json`] = pack(table);
  }
  // The client fetches the first tables with one file. Then it knows the player's language, and fetches the others.
  write(`${folder}/first.json`, JSON.stringify(first));
  for (const language of translations) {
    const all = Object.entries(others).map(([file, table]) => [file, inWordsOf(language, table)]);
    write(`${folder}/${language}.json`, JSON.stringify(Object.fromEntries(all)));
  }
  leaveOnly(
    [...tables.keys(), 'first', ...translations].map((name) => `${folder}/${name}.json`),
    folder,
  );
  write(`${to}/src/core/tables.gen.ts`, typesOf(tables));
  write(`${to}/src/core/named.gen.ts`, enumsOf(read) + namesOf(tables));
}

/** A table with the texts of one language. */
function inWordsOf(language: string, { columns, values }: PackedTable): PackedTable {
  const others = translations.filter((one) => one !== language);
  const isTheirs = columns.map((column) => !column.split('=').some((name) => others.some((other) => other === name)));
  return { columns: columns.filter((_, i) => isTheirs[i]), values: values.filter((_, i) => isTheirs[i]) };
}

/** Tables whose rows the type checker knows: the ids, and what it needs of each row. */
const named = {
  Text: 'english',
  TextTTS: 'english',
  TextLoad: 'english',
  TextTTSLoad: 'english',
  RoleCareer: 'id',
  FunctionOpen: 'id',
  Rookie: 'id',
};

function namesOf(tables: ReadonlyMap<string, Table>): string {
  const rows = (name: string, column: string) =>
    [...(tables.get(name)?.rows ?? [])].map(([id, { values }]) => `    ${id}: ${JSON.stringify(values[column])};\n`);
  const all = Object.entries(named).map(([name, column]) => `  ${name}: {\n${rows(name, column).join('')}  };\n`);
  return `export interface Named {\n${all.join('')}}\n`;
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
