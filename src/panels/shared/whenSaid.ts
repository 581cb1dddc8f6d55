import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';

/**
 * Says something, a row of "TextTTS", and goes on when it was heard, unless the player has left the panel meanwhile.
 * Newer words may cut it off: what follows comes after them, so that what is heard last is where the player is.
 */
export function whenSaid(ctrl: PanelControl, id: number, then: () => void): void {
  game.TTSManager.publicTTS(id, () => queueMicrotask(() => game.PanelManager.curCtrl === ctrl && then()));
}
