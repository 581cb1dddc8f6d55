type Value = unknown;

/** A table as it travels: the names of its columns, then the values of each row in their order. */
export interface PackedTable {
  /** `french=english`: a row without words in the first has those of the second. */
  readonly columns: readonly string[];
  /** Where a row has nothing in a column, null; at its end not even that. */
  readonly rows: readonly (readonly Value[])[];
}

/** The tables by their addresses, each with its rows by their ids, as their own files hold them. */
export function unpack(packed: Readonly<Record<string, PackedTable>>): Record<string, unknown> {
  return Object.fromEntries(Object.entries(packed).map(([address, table]) => [address, rowsOf(table)]));
}

function rowsOf({ columns, rows }: PackedTable): Record<string, unknown> {
  const names = columns.map((column) => column.split('='));
  const found: Record<string, unknown> = {};
  for (const values of rows) {
    const row: Record<string, Value> = {};
    for (const [i, [name = '', other = '']] of names.entries()) {
      const value = values[i] ?? row[other];
      if (value !== undefined) row[name] = value;
    }
    found[String(row.id)] = row;
  }
  return found;
}
