import { existsSync, readFileSync } from 'node:fs';

/** The languages in which every text must be there and fit, by their columns in the text tables. */
export const languages = ['china', 'tc', 'english'] as const;

export type Language = (typeof languages)[number];

type Table = Readonly<Record<string, Readonly<Record<string, unknown>>>>;

/** "Text.10024", "TextItem.*" or "TextItem.ItemCfg.nameId", and the values of its placeholders after a space each. */
const reference = /^(Text\w*)\.(?:(\d+)|\*|([A-Z]\w*)\.(\w+))(?: (.*))?$/;

/** Stands for a value that nobody gave. */
const ANY = '999';

/** Reads the built tables; a new one for every use, since they may have been built anew. */
export class Texts {
  readonly #tables = new Map<string, Table>();

  constructor(readonly folder = 'resources/excel') {}

  /**
   * The words of a sample in a language: of a text id, of all texts of a table, of all that a column of another
   * table names, or else the sample as it stands.
   */
  words(sample: string, language: Language): string[] {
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

  /** The ids that a column holds, each once; 0 stands for none. */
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
