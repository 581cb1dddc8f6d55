import type { Report } from './faults.ts';
import type { Column, Row, Table, Tables } from './read.ts';

/** Finds faults between the rows of a table: gaps, falling numbers, and ways that lead in a circle. */
export function checkOrder(tables: Tables, report: Report): void {
  for (const [name, table] of tables)
    for (const column of table.columns) {
      const { is, all } = column.type;
      if (is === 'step') for (const rows of groupsOf(table, column)) checkSteps(column, rows, report);
      if (column.name === 'id' && is.includes('..')) checkWhole(column, table, report);
      if (is === 'rising') for (const rows of groupsOf(table, column)) checkRising(column, rows, report);
      if (is === name) checkWays(column, table, report);
      if (all) checkNamed(column, name, table, tables.get(is), report);
    }
}

/** The rows with the same value in another column, or all, by their ids. */
function groupsOf({ rows }: Table, { type }: Column): Row[][] {
  const groups = new Map<unknown, Row[]>();
  for (const row of [...rows.values()].sort((one, other) => Number(one.values.id) - Number(other.values.id))) {
    const key = type.in && row.values[type.in];
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return [...groups.values()];
}

/** Steps begin with 0 or 1, also after a thousand: 1001, 1002. */
function checkSteps({ name }: Column, rows: readonly Row[], report: Report): void {
  // A number that couldn't be read was already reported, and leaves a gap.
  if (rows.some(({ values }) => values[name] === undefined)) return;
  const places = new Map<number, string>();
  for (const { place, values } of rows) {
    const step = Number(values[name]);
    const other = places.get(step);
    if (other) report(place, name, `${step} is already used in ${other}`);
    places.set(step, place);
  }
  for (const [step, place] of places)
    if (step % 1000 > 1 && !places.has(step - 1)) report(place, name, `${step - 1} is missing before ${step}`);
}

/** Rows numbered from a first to a last one, such as the days of a week, are all there. */
function checkWhole({ name, type }: Column, { rows }: Table, report: Report): void {
  const [first = 0, last = 0] = type.is.split('..').map(Number);
  const [row] = rows.values();
  for (let id = first; row && id <= last; id++) if (!rows.has(`${id}`)) report(row.place, name, `${id} is missing`);
}

function checkRising({ name }: Column, rows: readonly Row[], report: Report): void {
  for (const [i, { place, values }] of rows.entries()) {
    const before = rows[i - 1];
    const [value, least] = [values[name], before?.values[name]];
    if (before && value !== undefined && least !== undefined && value <= least)
      report(place, name, `${value} must be more than the ${least} in ${before.place}`);
  }
}

/** Rows that lead on to others of their table must come to an end. */
function checkWays({ name }: Column, { rows }: Table, report: Report): void {
  const next = ({ values }: Row) => [values[name] ?? []].flat().filter((id) => Number(id) > 0);
  const open = new Map([...rows].map(([id, row]) => [id, next(row).map(String)]));
  /** Removes rows that lead to an end, until only circles and the ways into them are left. */
  const close = () => {
    for (let before = -1; before !== open.size; ) {
      before = open.size;
      for (const [id, ways] of open) if (!ways.length || ways.some((way) => !open.has(way))) open.delete(id);
    }
  };
  for (close(); open.size; close()) {
    const seen = new Set<string>();
    let [id = ''] = open.keys();
    for (; !seen.has(id); id = open.get(id)?.[0] ?? '') seen.add(id);
    report(rows.get(id)?.place ?? '', name, `${id} leads back to itself, so this never ends`);
    for (const one of seen) open.delete(one);
  }
}

/** The column must name every row of the other table. */
function checkNamed({ name }: Column, at: string, { rows }: Table, named: Table | undefined, report: Report): void {
  const known = new Set([...rows.values()].map(({ values }) => String(values[name])));
  for (const [id, { place }] of named?.rows ?? []) if (!known.has(id)) report(place, '', `${at} has no row for ${id}`);
}
