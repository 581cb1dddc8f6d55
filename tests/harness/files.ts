import { onTestFinished } from 'vitest';
import { ExcelConfig, type TableName } from '../../src/core/ExcelConfig.ts';
import type { Tables } from '../../src/core/tables.gen.ts';
import { loader } from '../../src/engine/index.ts';
import { disk } from '../../tools/headless.ts';

type Read = typeof disk.read;

/** Replaces files of the client until the test ends. Nothing is loaded yet. */
export function useFiles(change: (read: Read) => Read): void {
  const { read } = disk;
  disk.read = change(read);
  loader.reset();
  onTestFinished(() => {
    disk.read = read;
    loader.reset();
  });
}

/** Replaces the rows of data tables until the test ends. */
export function useTables(tables: { [K in TableName]?: Partial<Tables[K]>[] }): void {
  const files = new Map(
    Object.entries(tables).map(([name, rows]) => {
      const byId = Object.fromEntries(rows.map((row) => [row.id, row]));
      return [ExcelConfig[name as TableName], new TextEncoder().encode(JSON.stringify(byId))];
    }),
  );
  // Each table is loaded by itself, because the files of many tables have the real rows.
  useFiles((read) => async (url) => files.get(url) ?? (/excel\/[a-z]+\.json$/.test(url) ? undefined : read(url)));
}
