import { game } from '../../core/game.ts';

/** Announces an upgrade, then leaves. */
export function tellRise(leave: () => void): void {
  game.SoundManager.playEffectById(10191);
  if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(10535);
  game.TTSManager.lockTTS(10643, leave);
}
