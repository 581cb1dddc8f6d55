import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { columns } from '../../../src/core/languages.ts';

type Table = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

/** "Text.10024", "TextItem.*" or "TextItem.ItemCfg.nameId", then the values of its places, each after a space. */
const reference = /^(Text\w*)\.(?:(\d+)|\*|([A-Z]\w*)\.(\w+))(?: (.*))?$/;

/** Replaces missing values. */
const ANY = '999';

/** Reads the built tables. Make a new one for each use, because they may have changed. */
export class Texts {
  readonly #tables = new Map<string, Table>();
  #languages?: readonly string[];

  constructor(readonly folder = 'resources/excel') {}

  /**
   * The words of a sample in a language, which is a column of the text tables: the words of a text id, of all texts
   * of a table, of all ids in a column of another table, or else the sample itself.
   */
  words(sample: string, language: string): string[] {
    const [, table, id, other, column, values = ''] = reference.exec(sample) ?? [];
    if (!table) return [sample];
    const rows = this.#table(table);
    const ids = other ? this.#column(other, column) : id ? [id] : Object.keys(rows);
    const given = values.split(' ').filter(Boolean);
    return ids.map((one) => {
      const row = rows[one];
      if (!row) throw new Error(`there is no text ${table}.${one}`);
      return String(row[language] ?? '').replace(/\$\{(\d+)\}/g, (_, place) => given[place] ?? ANY);
    });
  }

  /** The codes of the translated languages. All others show the English words. */
  get languages(): readonly string[] {
    this.#languages ??= this.#written();
    return this.#languages;
  }

  #written(): string[] {
    const names = readdirSync(this.folder).flatMap((file) => /^(\w*Text\w*)\.json$/.exec(file)?.[1] ?? []);
    const rows = names.flatMap((name) => Object.values(this.#table(name)));
    const isWritten = (column: string) =>
      column === 'english' || rows.some((row) => row[column] !== undefined && row[column] !== row.english);
    const written = [...new Set(Object.values(columns))].filter(isWritten);
    return written.map((column) => Object.keys(columns).find((code) => columns[code] === column) as string);
  }

  /** The different ids in a column; 0 is none. */
  #column(table: string, column = ''): string[] {
    const cells = Object.values(this.#table(table)).flatMap((row) => row[column] ?? []);
    return [...new Set(cells.filter(Boolean).map(String))];
  }

  #table(name: string): Table {
    const file = `${this.folder}/${name}.json`;
    const table = this.#tables.get(name) ?? (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {});
    this.#tables.set(name, table);
    return table;
  }
}
