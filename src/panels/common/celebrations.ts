import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { canChooseCareer } from '../main/buttons.ts';
import { CELEBRATION_TIME } from './CelebrationCtrl.ts';
import { starName } from './StarUpMethod.ts';

/** Celebrates the role's next stage. After that, also if the player leaves early, it may offer another career. */
export function celebrateBreakthrough(panel: PanelControl): void {
  // The celebration ends before the request goes out. Until then the panel below hears no answers.
  panel.openOver('LevelBreak', [1]);
  game.TimerManager.removeTask('BreakCloseTimer');
  game.TimerManager.addTimeout('BreakCloseTimer', CELEBRATION_TIME, () => {
    if (canChooseCareer()) game.SenderService.C2S_GetProfessionStats();
  });
}

export function celebrateStar(panel: PanelControl, before: CardRecord, after: CardRecord): void {
  game.SoundManager.playEffectById(Sound.newStar);
  const star = spoken(Say.newStar, starName(after), after.star);
  game.TTSManager.TTSSpeak(`${star},${spoken(Say.scoreRoseBy, after.score - before.score, after.score)}`);
  panel.openOver('StarUp', [before, after]);
}
