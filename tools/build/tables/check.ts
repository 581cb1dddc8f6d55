import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { faultsInWords } from '../markup.ts';
import type { Report, Table } from './read.ts';
import { files, picks, type Value } from './type.ts';

/** Finds what no cell shows by itself: rows and files that are missing, lists of unequal length, placeholders that differ. */
export function checkTables(tables: ReadonlyMap<string, Table>, root: string, report: Report): void {
  const pictures = join(root, 'resources/image/index.json');
  const packed: object = existsSync(pictures) ? JSON.parse(readFileSync(pictures, 'utf8')) : {};
  /** Pictures may lie packed in an atlas. */
  const isThere = (file: string) => file in packed || existsSync(join(root, file));
  const missing = (table = '', id: Value = ''): string | undefined =>
    tables.get(table)?.rows.has(String(id)) === false ? `${table} has no row ${id}` : undefined;

  function faultOfFile(address: string, is: string): string | undefined {
    if (!address.startsWith('resources/')) return `${address} doesn't begin with resources/`;
    if (!files[is]?.test(address)) return `${address} is no ${is}`;
    return isThere(address) ? undefined : `there is no file ${address}`;
  }

  /** What is wrong with one entry; `picked` is the table that its partner picks. */
  function faultOf(entry: Value, is: string, picked?: string): string | undefined {
    if (is === 'row') return missing(picked, entry);
    if (is in files) return faultOfFile(String(entry), is);
    if (is === 'costs') {
      const costs = String(entry).split(';');
      return costs.map((cost) => missing(picks.kind?.[Number(cost[0])], cost.split(',')[1])).find(Boolean);
    }
    if (is in picks) return Number(entry) in (picks[is] ?? {}) ? undefined : `${entry} is no ${is}`;
    return Number(entry) > 0 ? missing(is, entry) : undefined;
  }

  for (const { columns, rows } of tables.values()) {
    const types = new Map(columns.map(({ name, type }) => [name, type.is]));
    const open = columns
      .filter(({ type }) => !type.same && (type.by || !['number', 'text', 'flag'].includes(type.is)))
      .map(({ name, type }) => ({ name, ...type, pick: picks[types.get(type.by ?? '') ?? ''] }));
    for (const { place, values } of rows.values()) {
      const asked = placeholders(values.china);
      for (const { name, is, by = '', pick } of open) {
        const value = values[name];
        const partner = values[by];
        if (value === undefined || value === '') continue;
        if (is === 'words') {
          if (placeholders(value) !== asked) report(place, name, 'has other placeholders than the Chinese words');
          if (value === values.english && name !== 'english') continue;
          for (const fault of faultsInWords(String(value), isThere)) report(place, name, fault);
          continue;
        }
        const entries = Array.isArray(value) ? value : [value];
        if (Array.isArray(partner) && partner.length !== entries.length) {
          report(place, name, `has ${entries.length} entries, but ${by} has ${partner.length}`);
        }
        for (const [i, entry] of entries.entries()) {
          const fault = faultOf(entry, is, pick?.[Number(Array.isArray(partner) ? partner[i] : partner)]);
          if (fault) report(place, name, fault);
        }
      }
    }
  }
}

const placeholders = (words: Value = ''): string =>
  String(words).includes('$') ? [...new Set(String(words).match(/\$\{\w+\}/g))].sort().join() : '';
