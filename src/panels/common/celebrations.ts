import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { CELEBRATION_TIME } from './CelebrationCtrl.ts';
import { starName } from './StarUpMethod.ts';

/** Runs `then` after a celebration, also if the player leaves it early: the panel removes the task when it closes. */
function follow(task: string, then: () => void): void {
  game.TimerManager.removeTask(task);
  game.TimerManager.addTimeout(task, CELEBRATION_TIME, then);
}

/** Celebrates the role's next stage, which may offer another career. */
export function celebrateBreakthrough(panel: PanelControl): void {
  follow('BreakCloseTimer', () => {
    const stage = game.JsonTool.getExcelData('RoleBreakthroughLevelCfg', game.RoleManager.getBigLevel());
    if (stage && stage.CareerSelect.length > game.CareerManager.getCareerList().length)
      game.SenderService.C2S_GetProfessionStats();
  });
  panel.openOver('LevelBreak', [1], panel.parentArgs);
}

/** Celebrates a card's new star. `then` runs before the panel returns with these arguments. */
export function celebrateStar(
  panel: PanelControl,
  [before, after]: readonly [before: CardRecord, after: CardRecord],
  parentArgs: unknown,
  then?: () => void,
): void {
  game.SoundManager.playEffectById(10092);
  const star = spoken(10269, starName(after), after.star);
  game.TTSManager.TTSSpeak(`${star},${spoken(10924, after.score - before.score, after.score)}`);
  if (then) follow('StarCloseTimer', then);
  panel.openOver('StarUp', [before, after], parentArgs);
}
