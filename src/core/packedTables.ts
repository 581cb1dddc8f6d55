/** A table as it travels, column by column: what is alike lies together, and so comes in fewer bytes. */
export interface PackedTable {
  /**
   * Their names. `french=english`: a row without words in the first has those of the second. `id+`: each number is
   * told by how much it is larger than the one before it.
   */
  readonly columns: readonly string[];
  /** What each column holds, row by row: null where a row has nothing. A column in which no row has anything is 0. */
  readonly values: readonly (readonly unknown[] | 0)[];
}

/** Its rows by their ids, as the table's own file holds them. */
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
