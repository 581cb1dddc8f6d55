import { onTestFinished } from 'vitest';
import { row } from '../../server/turn/tables.ts';
import { game } from '../../src/core/game.ts';
import type { Tables } from '../../src/core/tables.gen.ts';

/** Changes a data row for client and server, until the test is over. */
export function change<K extends keyof Tables>(table: K, id: number, cells: Partial<Tables[K]>): void {
  for (const one of [row(table, id), game.JsonTool.getExcelData(table, id) as Tables[K]]) {
    const before = { ...one };
    onTestFinished(() => void Object.assign(one, before));
    Object.assign(one, cells);
  }
}
