import { game } from '../../core/game.ts';
import type { DataTables } from '../../rules/cards.ts';

/** The client's tables, for the rules that it shares with the server. */
export const tables: DataTables = {
  rows: (table) => game.JsonTool.getExcelData(table),
  find: (table, id) => game.JsonTool.findRow(table, id),
};
