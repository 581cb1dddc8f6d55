import { REFUSAL } from '../../core/earcons.ts';
import { game } from '../../core/game.ts';

/** Copies a text to the clipboard, and tells the player. */
export async function copyText(copied: string): Promise<void> {
  if (!(await game.Utilities.copyToClipboard(copied))) return game.SoundManager.playEffectById(REFUSAL);
  game.TTSManager.publicTTS(11308);
  game.TipsManager.showTip(10913);
}
