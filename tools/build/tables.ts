import { join } from 'node:path';
import type { PackedTable } from '../../src/core/packedTables.ts';
import { leaveOnly, write } from './files.ts';
import { checkTables } from './tables/check.ts';
import { Faults } from './tables/faults.ts';
import { checkOrder } from './tables/order.ts';
import { pack } from './tables/pack.ts';
import { readTables, type Table } from './tables/read.ts';
import { checkTown } from './tables/town.ts';
import { toTypeScript } from './tables/type.ts';

/** Writes the tables as files for the game, with the types of their rows, if there are no faults. */
export function build(from = 'content/tables', to = '.'): void {
  const faults = new Faults();
  const lost = new Set<string>();
  const tables = readTables(from, faults.report, lost);
  checkTables(tables, to, faults.report, lost);
  checkOrder(tables, faults.report);
  checkTown(tables, faults.report);
  const lines = faults.lines();
  if (lines.length) throw new Error(`The data tables have faults:\n${lines.join('\n')}`);
  const folder = join(to, 'resources/excel');
  const all: Record<string, PackedTable> = {};
  for (const [name, table] of tables) {
    const byId = Object.fromEntries([...table.rows].map(([id, { values }]) => [id, values]));
    write(`${folder}/${name}.json`, JSON.stringify(byId));
    all[`resources/excel/${name}.json`] = pack(table);
  }
  // The client can fetch all tables at once with this file.
  write(`${folder}/all.json`, JSON.stringify(all));
  leaveOnly(
    [...tables.keys(), 'all'].map((name) => `${folder}/${name}.json`),
    folder,
  );
  write(`${to}/src/core/tables.gen.ts`, typesOf(tables));
  write(`${to}/src/core/named.gen.ts`, namesOf(tables));
}

/** Tables whose rows are named by number in the code, with the column that explains each row. */
const named = {
  Text: 'english',
  TextTTS: 'english',
  TextLoad: 'english',
  TextTTSLoad: 'english',
  ResourceUI: 'url',
  ResourceMusic: 'url',
  RoleCareer: 'id',
  FunctionOpen: 'id',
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
