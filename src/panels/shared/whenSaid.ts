import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';

/** Says a row of "TextTTS" and calls `then` at the end, unless the player has left. Newer words come before it. */
export function whenSaid(ctrl: PanelControl, id: number, then: () => void): void {
  game.TTSManager.publicTTS(id, () => queueMicrotask(() => game.PanelManager.curCtrl === ctrl && then()));
}
