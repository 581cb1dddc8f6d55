/** A table as it travels: the names of its columns, then the values of each row in their order. */
export interface PackedTable {
  /** `french=english`: a row without words in the first has those of the second. */
  readonly columns: readonly string[];
  /** Where a row has nothing in a column, null; at its end not even that. */
  readonly rows: readonly (readonly unknown[])[];
}

/** Its rows by their ids, as the table's own file holds them. */
export function unpack({ columns, rows }: PackedTable): Record<string, unknown> {
  const names = columns.map((column) => column.split('=')[0] as string);
  const others = columns.map((column) => column.split('=')[1] ?? '');
  const found: Record<string, unknown> = {};
  for (const values of rows) {
    const row: Record<string, unknown> = {};
    for (let i = 0; i < names.length; i++) {
      const value = values[i] ?? row[others[i] as string];
      if (value !== undefined) row[names[i] as string] = value;
    }
    found[String(row.id)] = row;
  }
  return found;
}
