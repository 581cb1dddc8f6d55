import { type Tables, tableNames } from './tables.gen.ts';

export type TableName = keyof Tables;

/** Where each data table lies. */
export const ExcelConfig = Object.fromEntries(
  tableNames.map((name) => [name, `resources/excel/${name}.json`]),
) as Readonly<Record<TableName, string>>;
