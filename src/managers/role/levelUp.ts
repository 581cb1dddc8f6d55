import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import { clock } from '../../engine/index.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen } from './reach.ts';

const LATER = 'RoleLevel_Say';
/** How long it takes to look again whether the player has a moment, in milliseconds. */
const MOMENT = 500;

/** Who sees reads the number. Who hears is told once nothing else is to be heard or done. */
function sayLevel(): void {
  game.TimerManager.removeTask(LATER);
  game.TimerManager.addTimeout(LATER, MOMENT, () => {
    const { curCtrl } = game.PanelManager;
    if (game.TTSManager.isBusy || !curCtrl || curCtrl.isSteady) sayLevel();
    else game.TTSManager.TTSSpeak(spoken(10915, game.RoleManager.getLevel()));
  });
}

/** The role has risen, perhaps by several levels; only the last one is announced, over the panel in front. */
export function levelUp(level: number): void {
  const last = game.PanelManager.curCtrl;
  const announce = (...args: [type: 1 | 2, level: number, lottery?: number]) => {
    // Between two panels there is none in front, but the player has to find a way back.
    const front = game.PanelManager.curCtrl ?? last;
    front?.setButtonList();
    game.PanelManager.openPanel('FunctionOpen', args, front, front?.openArgs, true);
  };
  game.SoundManager.playEffectById(10079);
  const row = game.JsonTool.getExcelData('RoleLevelCfg', level);
  const lottery = row?.limitlotteryId[0];
  // A reward that came with the level has opened its panel by then.
  if (row?.FunctionOpenId.length) clock.after(200, () => announce(1, level));
  else {
    if (lottery !== undefined) announce(2, level, lottery);
    if (game.AccessHandler.isAccessibility) sayLevel();
  }

  if (checkFunctionOpen(FEATURE.consecutiveRecharge) && !game.RechargeManager.getAllAvailableConsecutiveRechargeList())
    game.SenderService.C2S_GetContinuousTopUp();
}
