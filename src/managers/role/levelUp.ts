import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import { spoken } from '../../core/words.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen } from './reach.ts';

/** The timer task between a new level and the panel with its news. */
export const LEVEL_NEWS = 'RoleLevel_News';

const LATER = 'RoleLevel_Say';
/** How often to check whether the player is free, in milliseconds. */
const MOMENT = 500;

/**
 * Sighted players read the number. In play by ear it is told once the game is silent and the player is free, and again
 * if something has cut it off.
 */
function sayLevel(): void {
  game.TimerManager.removeTask(LATER);
  game.TimerManager.addTimeout(LATER, MOMENT, () => {
    const { curCtrl } = game.PanelManager;
    if (game.TTSManager.isBusy || !curCtrl || curCtrl.isSteady) sayLevel();
    else
      game.TTSManager.TTSSpeak(spoken(Say.levelReached, game.RoleManager.getLevel()), 0, (end) => {
        // The connection may have ended, and nobody has a level then.
        if (end === undefined && game.RoleManager.getLevel()) sayLevel();
      });
  });
}

/** The role has risen, perhaps by several levels; only the last one is announced, over the panel in front. */
export function levelUp(level: number): void {
  const last = game.PanelManager.curCtrl;
  const announce = (...args: [type: 1 | 2, level: number, lottery?: number]) => {
    // Between two panels none is in front, but the new one needs a panel to go back to.
    const front = game.PanelManager.curCtrl ?? last;
    front?.setButtonList();
    game.PanelManager.openPanel('FunctionOpen', args, front, front?.openArgs, true);
  };
  game.SoundManager.playEffectById(Sound.levelUp);
  const row = game.JsonTool.getExcelData('RoleLevelCfg', level);
  const lottery = row?.limitlotteryId[0];
  // By then the panel with the level's reward is open.
  if (row?.FunctionOpenId.length) game.TimerManager.addTimeout(LEVEL_NEWS, 200, () => announce(1, level));
  else {
    if (lottery !== undefined) announce(2, level, lottery);
    if (game.AccessHandler.isAccessibility) sayLevel();
  }

  if (checkFunctionOpen(FEATURE.consecutiveRecharge) && !game.RechargeManager.getAllAvailableConsecutiveRechargeList())
    game.SenderService.C2S_GetContinuousTopUp();
}
