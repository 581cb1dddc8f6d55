import { game } from './game.ts';
import type { RewardInfo } from './needs.ts';
import type { PanelControl } from './PanelControl.ts';
import { pictureOf } from './pictureOf.ts';
import { nameOf, text } from './words.ts';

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
  for (const { id, count, table } of game.ItemManager.getListByRewardInfo(reward))
    if (table)
      game.TipsManager.showTip(text(10258, nameOf(table), pictureOf(table), game.Utilities.accelerateTime(id, count)));
}
