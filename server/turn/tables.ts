import { readFileSync } from 'node:fs';
import type { Tables } from '../../src/core/tables.gen.ts';
import { refuse } from './refusal.ts';

type Rows<K extends keyof Tables> = Readonly<Record<number, Tables[K]>>;

const tables = new Map<keyof Tables, Rows<keyof Tables>>();

/** A data table by the ids of its rows, read when it is first needed. */
function table<K extends keyof Tables>(name: K): Rows<K> {
  const known = tables.get(name) ?? JSON.parse(readFileSync(`resources/excel/${name}.json`, 'utf8'));
  tables.set(name, known);
  return known;
}

const lists = new Map<keyof Tables, readonly Tables[keyof Tables][]>();

/** The list stays the same object, so that `rowsBy` sorts it only once. */
export function rows<K extends keyof Tables>(name: K): readonly Tables[K][] {
  const known = lists.get(name) ?? Object.values(table(name));
  lists.set(name, known);
  return known as readonly Tables[K][];
}

export const find = <K extends keyof Tables>(name: K, id: number): Tables[K] | undefined => table(name)[id];

/** The row of a request, or a refusal if it doesn't exist. */
export const row = <K extends keyof Tables>(name: K, id: number): Tables[K] =>
  find(name, id) ?? refuse('not there', `${name} has no row ${id}`);

/** For tests that have changed rows: every table is read anew. */
export function forgetTables(): void {
  tables.clear();
  lists.clear();
}
