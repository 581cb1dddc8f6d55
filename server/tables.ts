import { readFileSync } from 'node:fs';
import type { Tables } from '../src/core/tables.gen.ts';
import { refuse } from './refusal.ts';

type Rows<K extends keyof Tables> = Readonly<Record<number, Tables[K]>>;

const tables = new Map<keyof Tables, Rows<keyof Tables>>();

/** A data table, by the ids of its rows. It is read when first asked for. */
function table<K extends keyof Tables>(name: K): Rows<K> {
  const known = tables.get(name) ?? JSON.parse(readFileSync(`resources/excel/${name}.json`, 'utf8'));
  tables.set(name, known);
  return known;
}

const lists = new Map<keyof Tables, readonly Tables[keyof Tables][]>();

/** The same list each time, so that `rowsBy` need not sort it again. */
export function rows<K extends keyof Tables>(name: K): readonly Tables[K][] {
  const known = lists.get(name) ?? Object.values(table(name));
  lists.set(name, known);
  return known as readonly Tables[K][];
}

export const find = <K extends keyof Tables>(name: K, id: number): Tables[K] | undefined => table(name)[id];

/** The row that a request speaks of; there may be none. */
export const row = <K extends keyof Tables>(name: K, id: number): Tables[K] =>
  find(name, id) ?? refuse('not there', `${name} has no row ${id}`);
