import { game } from '../core/game.ts';
import { clock } from '../engine/index.ts';

/** The feature of consecutive recharge. */
const CONSECUTIVE_RECHARGE = 56;

/** Announces over the panel in front what a new level opens. */
function announce(...args: number[]): void {
  const { curCtrl } = game.PanelManager;
  game.PanelManager.openPanel('FunctionOpen', args, curCtrl, curCtrl?.openArgs, true);
}

/** The role has risen, perhaps by several levels; only the last one is announced. */
export function levelUp(level: number): void {
  game.SoundManager.playEffectById(10079);
  const row = game.JsonTool.getExcelData('RoleLevelCfg', level);
  const lottery = row?.limitlotteryId[0];
  // A reward that came with the level has opened its panel by then.
  if (row?.FunctionOpenId.length) clock.after(200, () => announce(1, level));
  else if (lottery !== undefined) announce(2, level, lottery);

  const feature = game.JsonTool.getExcelData('FunctionOpen', CONSECUTIVE_RECHARGE);
  if (!game.RoleManager.checkCondition(feature) && !game.RechargeManager.getAllAvailableConsecutiveRechargeList())
    game.SenderService.C2S_GetContinuousTopUp();
}
