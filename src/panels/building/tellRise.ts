import { game } from '../../core/game.ts';

/** Tells the player that a building goes up a level, and then leads on. */
export function tellRise(leave: () => void): void {
  game.SoundManager.playEffectById(10079);
  if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(10535);
  game.TTSManager.lockTTS(10643, leave);
}
