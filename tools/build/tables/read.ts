import { readFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { columns as languages } from '../../../src/core/languages.ts';
import { translations } from '../../../src/core/packedTables.ts';
import { filesIn } from '../files.ts';
import type { Report } from './faults.ts';
import { parseCell, parseType, partnerOf, type Type, type Value, wanted } from './type.ts';

export interface Column {
  readonly name: string;
  readonly type: Type;
  readonly meaning: string;
}

export interface Row {
  /** Its file and line. */
  readonly place: string;
  readonly values: Readonly<Record<string, Value>>;
}

export interface Table {
  readonly columns: readonly Column[];
  readonly rows: Map<string, Row>;
}

export type Tables = ReadonlyMap<string, Table>;

interface Line {
  readonly place: string;
  readonly cells: readonly string[];
}

/**
 * All tables by name. A table's rows are below its head and in the files of the folder with its name. Files that
 * can't be read are reported to `unread`.
 */
export function readTables(from: string, report: Report, unread = report): Map<string, Table> {
  const files: string[] = [];
  for (const file of filesIn(from)) {
    if (file.endsWith('.tsv')) files.push(file);
    else if (!/^(\.|README)/.test(basename(file)))
      unread(file, '', 'is not a table: only files that end in .tsv are read');
  }
  const heads = files.filter((file) => dirname(file) === from);
  const names = new Set(heads.map((file) => basename(file, '.tsv')));
  const tables = new Map<string, Table>();
  for (const file of heads) {
    const [head, types, meanings, ...rows] = linesOf(file, report, unread);
    const columns = (head?.cells ?? []).flatMap((name, i, before): Column[] => {
      const written = types?.cells[i] ?? '';
      const type = parseType(written, names);
      const partner = type && partnerOf(type);
      if (type && (!partner || before.slice(0, i).includes(partner))) {
        return [{ name, type, meaning: meanings?.cells[i] ?? '' }];
      }
      report(`${file}:2`, name, `the type "${written}" is unknown`, true);
      return [];
    });
    const table = { columns, rows: new Map<string, Row>() };
    tables.set(basename(file, '.tsv'), table);
    readRows(table, head, rows, report);
  }
  for (const language of new Set(Object.values(languages)))
    for (const file of heads.filter((file) => lacks(language, tables.get(basename(file, '.tsv')), tables)))
      report(`${file}:1`, language, 'is missing, but other tables with texts have this language');
  for (const file of files.filter((file) => !heads.includes(file))) {
    const table = tables.get(basename(dirname(file)));
    if (!table) {
      unread(file, '', 'its folder must have the name of a table');
      continue;
    }
    const [head, ...rows] = linesOf(file, report, unread);
    for (const name of head?.cells ?? []) {
      if (!table.columns.some((column) => column.name === name))
        report(`${file}:1`, name, `there is no such column; ${dirname(file)}.tsv lists them all`);
    }
    readRows(table, head, rows, report);
  }
  return tables;
}

const has = (name: string) => (table?: Table) => !!table?.columns.some((column) => column.name === name);

/** Players of this language would read nothing in the places of this table. */
const lacks = (language: string, table: Table | undefined, tables: Tables): boolean =>
  has('english')(table) && !has(language)(table) && [...tables.values()].some(has(language));

/** The cells of each line. The first line names the columns. */
function linesOf(file: string, report: Report, unread: Report): Line[] {
  const text = readFileSync(file, 'utf8');
  // Text in an old encoding would show wrong characters.
  if (text.includes('\ufffd')) unread(file, '', 'is not in UTF-8; save it again in this encoding');
  const lines = text
    .replace(/^\ufeff/, '')
    .split(/\r\n?|\n/)
    .map((line, i) => ({ place: `${file}:${i + 1}`, cells: line.split('\t') }));
  const names = lines[0]?.cells ?? [];
  for (const name of names.filter((name, i) => names.indexOf(name) !== i)) report(`${file}:1`, name, 'is there twice');
  for (const { place, cells } of lines)
    for (const [i, cell] of cells.entries())
      if (cell.includes('"') && (cell.includes('""') || /^".*,.*"$/.test(cell)))
        report(
          place,
          names[i] ?? '',
          'a spreadsheet has added quotes; save the file as plain text. Quotes in a text are written “ and ”',
        );
  return lines;
}

/** If more cells of a row than this are wrong, a tab is missing, or there is one too many. */
const FEW = 3;

function readRows({ columns, rows }: Table, head: Line | undefined, lines: readonly Line[], report: Report): void {
  const names = head?.cells ?? [];
  const filled = lines.filter(({ cells }) => cells.length > 1 || cells[0]);
  const missing = columns.filter(
    ({ name, type }) => !names.includes(name) && !type.optional && !type.same && readCell({}, name, type, ''),
  );
  // A column under a wrong name was already reported.
  if (head && filled.length && names.every((name) => columns.some((column) => column.name === name)))
    for (const { name } of missing) report(head.place, name, 'is missing, but every row needs it');
  const read = columns
    .filter((column) => !missing.includes(column))
    .map((column) => ({ ...column, at: names.indexOf(column.name) }));
  for (const { place, cells } of filled) {
    if (cells.length > names.length)
      report(place, '', `the row has ${cells.length} cells, but the first line names ${names.length} columns`);
    let values: Record<string, Value> = {};
    const faults = read.flatMap(({ name, type, at }) => {
      // Columns that the file doesn't name are left out if possible, and empty otherwise.
      const cell = at < 0 && type.optional ? '-' : (cells[at] ?? '');
      const fault = readCell(values, name, type, cell);
      return fault ? { name, fault } : [];
    });
    const [first] = faults;
    if (first && faults.length > FEW) {
      report(
        place,
        first.name,
        `${first.fault}; ${faults.length - 1} more cells are wrong, too: look for a missing or an extra tab`,
      );
      values = { id: values.id ?? 0 };
    } else for (const { name, fault } of faults) report(place, name, fault);
    const id = cells[names.indexOf('id')];
    const other = rows.get(id ?? '');
    if (!id) report(place, 'id', 'is missing');
    else if (other) report(place, 'id', `${id} is already used in ${other.place}`);
    else rows.set(id, { place, values });
  }
}

/** Adds a cell's value to those of its row. Returns its fault. */
function readCell(values: Record<string, Value>, name: string, type: Type, cell: string): string | undefined {
  if (type.same) {
    values[name] = values[type.same] as Value;
    return cell && `must be empty, because it repeats ${type.same}`;
  }
  if (cell === '-') return type.optional ? undefined : "can't be left out";
  if (type.is === 'words' && !cell) {
    values[name] = values.english ?? '';
    return translations.some((one) => one === name) ? 'is empty, but every text needs this language' : undefined;
  }
  const value = parseCell(type, cell);
  if (value === undefined && cell) return `"${cell}" isn't ${wanted(type)}`;
  if (value === undefined || (type.needed && isEmpty(value))) return `is empty; it must be ${wanted(type)}`;
  values[name] = value;
  return undefined;
}

const isEmpty = (value: Value) => !value || (Array.isArray(value) && !value.length);
