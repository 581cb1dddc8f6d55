import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { nameOf, spoken, text } from '../../core/words.ts';

// Tickets bring more orders and bounties, or others in exchange.

/** Lets the player use tickets, or says that there are none. */
export function useTickets(
  ctrl: PanelControl,
  item_id: number,
  shown = Show.youHaveNone,
  said = Say.youHaveNone,
): void {
  const data = game.ItemManager.getItem(item_id);
  const use = (use_count: number) => game.SenderService.C2S_UseItem({ item_id, use_count });
  if (data) return ctrl.openOver('Dialog', [3, { isTwoConfirm: true, data }, use]);
  const name = nameOf(game.JsonTool.getExcelData('ItemCfg', item_id));
  ctrl.refuse(text(shown, name), spoken(said, name));
}

/** After the use of tickets, the entry that counts them still has the focus. A new number is said. */
export function tellCount(ctrl: PanelControl, entry: string): void {
  const isThere = ctrl.curButtonList[ctrl.curIndex]?.gameObj.name === entry;
  if (isThere && !game.TTSManager.isLast(ctrl.getTTS())) ctrl.speakCurTTS();
}

/** Something else has come in exchange. Players who are there hear it with the entry, others once nothing else is said. */
export function tellExchange(ctrl: PanelControl, isThere: boolean): void {
  game.TipsManager.showTip(Show.newOneHere);
  if (isThere) ctrl.sayFirst(spoken(Say.newOneHere));
  else game.TTSManager.whenQuiet(ctrl, () => game.TTSManager.publicTTS(Say.newOneHere));
}
