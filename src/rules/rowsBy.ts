/**
 * Finds rows by another value than their id without a search: a list is sorted once, when it is first asked. `const
 * levelsOf = rowsBy((row: Tables['CardLevel']) => row.cardId)`, then `levelsOf(rows, 5)`. A row with several values
 * is found by each of them.
 */
export function rowsBy<T, K extends number | string | boolean>(
  key: (row: T) => K | readonly K[],
): (rows: readonly T[], value: K) => readonly T[] {
  const known = new WeakMap<readonly T[], Map<K, T[]>>();
  const sort = (rows: readonly T[]) => {
    const groups = new Map<K, T[]>();
    for (const row of rows)
      for (const value of [key(row)].flat() as K[]) {
        const group = groups.get(value);
        if (group) group.push(row);
        else groups.set(value, [row]);
      }
    known.set(rows, groups);
    return groups;
  };
  return (rows, value) => (known.get(rows) ?? sort(rows)).get(value) ?? [];
}
