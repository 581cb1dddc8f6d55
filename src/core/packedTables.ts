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

/** Restores the rows by their ids, as in the table's own file. */
export function unpack({ columns, values }: PackedTable): Record<string, unknown> {
  const rows: Record<string, unknown>[] = ((values[0] || []) as unknown[]).map(() => ({}));
  for (const [i, column] of columns.entries()) {
    const [own = '', other = ''] = column.split('=');
    const grows = own.endsWith('+');
    const name = grows ? own.slice(0, -1) : own;
    const held = values[i] || [];
    let last = 0;
    for (const [place, row] of rows.entries()) {
      let value = held[place] ?? row[other];
      if (grows && typeof value === 'number') value = last += value;
      if (value !== undefined) row[name] = value;
    }
  }
  return Object.fromEntries(rows.map((row) => [String(row.id), row]));
}
