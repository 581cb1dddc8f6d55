import { game } from './game.ts';
import type { Is, RowId, Says } from './named.ts';

/** The address of an interface picture, by its row of "ResourceUI"; empty when there is none. */
export const uiPicture = <K extends number>(id: RowId<'ResourceUI', K>): Says<Is<'ResourceUI', K>> =>
  (id && game.JsonTool.getExcelData('ResourceUI', id)?.url) || '';

/** The same of an item, a row of "ResourceItem". */
export const itemPicture = (id = 0): string => (id && game.JsonTool.getExcelData('ResourceItem', id)?.url) || '';
