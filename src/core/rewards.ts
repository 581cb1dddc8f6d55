import { flyHome } from './flight.ts';
import { game } from './game.ts';
import type { RewardInfo } from './needs.ts';
import type { PanelControl } from './PanelControl.ts';
import { pictureOf } from './uiPicture.ts';
import { nameOf, text } from './words.ts';

/**
 * Shows the reward in an answer of the server. In play by ear, and for everybody in mode 2, a panel lists it. Other
 * players see each gain at the place of their touch.
 */
export function showRewardInfo(
  message: { readonly data?: { readonly reward_info?: RewardInfo | null; readonly note?: number } },
  ctrl: PanelControl,
  mode = 1,
): void {
  const reward = message.data?.reward_info;
  const given = [reward?.reward_currency, reward?.reward_item, reward?.reward_sub_attributes];
  if (!reward || !given.some((list) => list?.length)) return;
  if (message.data?.note) game.WinningsManager.shown(message.data.note);
  game.SoundManager.playEffectById(10064);
  if (game.AccessHandler.isAccessibility || mode === 2) {
    // The frame doesn't know what the lists of a reward contain.
    ctrl.openOver('RewardDialog', [reward as never]);
    return;
  }
  for (const thing of game.ItemManager.getListByRewardInfo(reward)) {
    const { id, count, table } = thing;
    if (!table) continue;
    game.TipsManager.showGain(text(10258, nameOf(table), pictureOf(table), game.Utilities.accelerateTime(id, count)));
    flyHome(thing, ctrl);
  }
}
