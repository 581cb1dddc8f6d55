import { game } from './game.ts';

/** The address of an interface picture, by its row of "ResourceUI"; empty when there is none. */
export const uiPicture = (id: number): string => (id && game.JsonTool.getExcelData('ResourceUI', id)?.url) || '';
