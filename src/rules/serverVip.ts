import type { Tables } from '../core/tables.gen.ts';

const SHOWN = 10;

/** The levels that are shown begin shortly before the first that can be taken, or else with the first of all. */
export function serverVipWindow(
  rows: readonly Tables['ServerVipLevel'][],
  taken: readonly number[],
  experience: number,
): readonly Tables['ServerVipLevel'][] {
  const ready = rows.findIndex(({ id, needExp }) => !taken.includes(id) && needExp <= experience);
  const start = Math.max(Math.min(ready - 4, rows.length - SHOWN), 0);
  return rows.slice(start, start + SHOWN);
}
