import { game } from './game.ts';
import type { RewardInfo } from './needs.ts';
import type { PanelControl } from './PanelControl.ts';

/**
 * Shows what an answer of the server gave. Players by ear get a panel that they can read at leisure, as do all in mode 2;
 * the others get a toast for each thing.
 */
export function showRewardInfo(
  message: { readonly data?: { readonly reward_info?: RewardInfo | null } },
  ctrl: PanelControl,
  mode = 1,
): void {
  const reward = message.data?.reward_info;
  const given = [reward?.reward_currency, reward?.reward_item, reward?.reward_sub_attributes];
  if (!reward || !given.some((list) => list?.length)) return;
  game.SoundManager.playEffectById(10064);
  if (game.AccessHandler.isAccessibility || mode === 2) {
    ctrl.openOver('RewardDialog', [reward]);
    return;
  }
  for (const { id, count, table } of game.ItemManager.getListByRewardInfo(reward)) {
    if (!table) continue;
    const name = game.StringUtil.getString('TextItem', table.nameId);
    const picture = game.JsonTool.getExcelData('ResourceItem', table.icon)?.url;
    const icon = `<img src='${picture}' width='30' height='30'/>`;
    const text = game.StringUtil.getString('Text', 10258, name, icon, game.Utilities.accelerateTime(id, count));
    game.TipsManager.showTip(text);
  }
}
