import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';

/** Copies a text to the clipboard, and tells the player. */
export async function copyText(copied: string): Promise<void> {
  if (!(await game.Utilities.copyToClipboard(copied))) return game.SoundManager.playEffectById(Sound.refused);
  game.TTSManager.publicTTS(Say.copied);
  game.TipsManager.showTip(Show.copied);
}
