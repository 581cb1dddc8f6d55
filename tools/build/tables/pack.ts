import type { PackedTable } from '../../../src/core/packedTables.ts';
import type { Table } from './read.ts';

/** The language in which every text is shown that isn't translated. */
const common = 'english';

/** The table as it travels to the client, which builds its rows again: without what they repeat. */
export function pack({ columns, rows }: Table): PackedTable {
  const names = columns.map(({ name }) => name);
  const repeats = columns.map(({ type }, i) => {
    const isTranslation = type.is === 'words' && names.slice(0, i).includes(common);
    return type.same ?? (isTranslation ? common : '');
  });
  return {
    columns: names.map((name, i) => (repeats[i] ? `${name}=${repeats[i]}` : name)),
    rows: Array.from(rows.values(), ({ values }) => {
      const own = names.map((name, i) => (values[name] === values[repeats[i] ?? ''] ? undefined : values[name]));
      return own.slice(0, own.findLastIndex((value) => value !== undefined) + 1);
    }),
  };
}
