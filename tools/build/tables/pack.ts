import { type PackedTable, translations } from '../../../src/core/packedTables.ts';
import type { Table } from './read.ts';

/** The language of texts without a translation. */
const common = 'english';

/** The table in its packed form, without repetitions. The client restores its rows. */
export function pack({ columns, rows }: Table): PackedTable {
  const names = columns.map(({ name }) => name);
  const packed = columns.map(({ name, type }, i) => {
    const mayLack = type.is === 'words' && !translations.some((one) => one === name);
    const other = type.same ?? (mayLack && names.slice(0, i).includes(common) ? common : undefined);
    const values = Array.from(rows.values(), ({ values }) =>
      other && values[name] === values[other] ? null : (values[name] ?? null),
    );
    const steps = other ? undefined : stepsOf(values);
    return { column: `${name}${steps ? '+' : ''}${other ? `=${other}` : ''}`, values: steps ?? values };
  });
  return {
    columns: packed.map(({ column }) => column),
    values: packed.map(({ values }) => (values.some((value) => value !== null) ? values : 0)),
  };
}

/** The differences between whole numbers, if they are shorter than the numbers. */
function stepsOf(values: readonly unknown[]): unknown[] | undefined {
  if (!values.every((value) => value === null || Number.isSafeInteger(value))) return undefined;
  let last = 0;
  const steps = (values as (number | null)[]).map((value) => {
    if (value === null) return null;
    const step = value - last;
    last = value;
    return step;
  });
  return JSON.stringify(steps).length < JSON.stringify(values).length ? steps : undefined;
}
