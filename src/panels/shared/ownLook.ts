import { game } from '../../core/game.ts';
import { portrait } from '../../core/uiPicture.ts';

/** The player from head to foot, in the outfit that is worn. */
export const ownFigure = (): string =>
  portrait(game.JsonTool.findRow('RoleDecoration', game.RoleManager.getImageId())?.imageId);

/** The player's portrait. */
export const ownHead = (): string => portrait(game.JsonTool.findRow('RoleHead', game.RoleManager.getHeadId())?.imageId);
