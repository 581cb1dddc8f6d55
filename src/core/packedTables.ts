import type { Tables } from './tables.gen.ts';

/** The tables for the start-up screens and the login. All others are loaded behind the loading screen. */
export const firstTables: readonly (keyof Tables)[] = [
  'LoginChannelCfg',
  'ServerInfoConfig',
  'TextLoad',
  'TextTTSLoad',
  'ResourceUI',
  'ResourceMusic',
];

/** The languages in which every text is written, by their columns. The others show the English texts until they are translated. */
export const translations = ['china', 'tc', 'english'] as const;

/** A table in its packed form, column by column: similar values lie together, so it compresses better. */
export interface PackedTable {
  /**
   * The names of the columns. `french=english`: rows without a French text have the English one. `id+`: each number
   * is stored as the difference to the one before it.
   */
  readonly columns: readonly string[];
  /** The values of each column, row by row: null where a row has none. A column without any values is 0. */
  readonly values: readonly (readonly unknown[] | 0)[];
}

type Row = Readonly<Record<string, unknown>>;

/** The rows of a table, by their ids. */
export interface Rows {
  find(id: number | string): Row | undefined;
  readonly all: readonly Row[];
}

/**
 * Restores the rows as they are in the table's own file, each when it is first asked for: a player needs only a few
 * of most tables.
 */
export class PackedRows implements Rows {
  readonly #columns: readonly { readonly name: string; readonly other: string; readonly held: readonly unknown[] }[];
  /** By id; its place in the columns for a row that hasn't been needed yet. */
  readonly #rows: Map<string, Row | number>;

  constructor({ columns, values }: PackedTable) {
    this.#columns = columns.map((column, i) => {
      const [name = '', other = ''] = column.split('=');
      const held = values[i] || [];
      return name.endsWith('+') ? { name: name.slice(0, -1), other, held: summed(held) } : { name, other, held };
    });
    this.#rows = new Map(this.#columns[0]?.held.map((id, place) => [String(id), place]));
  }

  get all(): readonly Row[] {
    return Array.from(this.#rows.keys(), (id) => this.find(id) as Row);
  }

  find(id: number | string): Row | undefined {
    const known = this.#rows.get(String(id));
    if (typeof known !== 'number') return known;
    const row: Record<string, unknown> = {};
    for (const { name, other, held } of this.#columns) {
      const value = held[known] ?? row[other];
      if (value !== undefined) row[name] = value;
    }
    this.#rows.set(String(id), row);
    return row;
  }
}

/** The numbers of which only the steps from one to the next are stored. */
function summed(steps: readonly unknown[]): unknown[] {
  let last = 0;
  return steps.map((step) => {
    if (typeof step === 'number') last += step;
    return step === null ? null : last;
  });
}
