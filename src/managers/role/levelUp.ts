import { game } from '../../core/game.ts';
import { clock } from '../../engine/index.ts';
import { FEATURE } from '../../rules/features.ts';
import { checkFunctionOpen } from './reach.ts';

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
  else if (lottery !== undefined) announce(2, level, lottery);

  if (checkFunctionOpen(FEATURE.consecutiveRecharge) && !game.RechargeManager.getAllAvailableConsecutiveRechargeList())
    game.SenderService.C2S_GetContinuousTopUp();
}
