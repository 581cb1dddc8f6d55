import { game } from '../../core/game.ts';

/** The picture of a person, by its row of "ResourceCharacter"; empty when there is none. */
export const portrait = (id: number | undefined): string =>
  (id && game.JsonTool.getExcelData('ResourceCharacter', id)?.url) || '';
