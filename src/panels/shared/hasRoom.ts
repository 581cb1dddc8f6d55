import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import { isStored } from '../../managers/items/isStored.ts';

/** Whether the player has room for more of a thing. If not, they are told; `said` is a row of "TextTTS". */
export function hasRoomFor(ctrl: PanelControl, { table }: Pick<RewardEntry, 'table'>, said = 10125): boolean {
  const isFull = table && 'itemType' in table && isStored(table.itemType ?? 0) && game.ItemManager.isWarehouseFull();
  if (isFull) ctrl.refuse(text(10134), spoken(said));
  return !isFull;
}
