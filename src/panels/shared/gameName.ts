import { game } from '../../core/game.ts';

/** The picture of the game's name in letters of its own. Most languages write it as English does. */
export function gameName(): string {
  const column = game.StringUtil.getLanguageType();
  return `resources/image/name/${['china', 'tc'].includes(column) ? column : 'english'}.png`;
}
