import { game } from '../../core/game.ts';
import { portrait } from '../../core/uiPicture.ts';
import { nameOf, spoken } from '../../core/words.ts';

/** The ground behind a head. */
const GROUND = 90003;

/** A player's head, a row of "RoleHead", in a list of things. */
export const headArt = (id: number): { Bg: string; Icon: string } => ({
  Bg: game.JsonTool.getExcelData('ResourceItem', GROUND)?.url ?? '',
  Icon: portrait(game.JsonTool.getExcelData('RoleHead', id)?.imageId),
});

export const headWords = (id: number): string => spoken(76825, nameOf(game.JsonTool.getExcelData('RoleHead', id)));
