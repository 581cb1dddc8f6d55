import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken, text } from '../../core/words.ts';
import { isStored } from '../../managers/items/isStored.ts';
import { total } from '../../rules/total.ts';

type Thing = Pick<RewardEntry, 'table'>;

const goesToWarehouse = ({ table }: Thing): boolean => !!table && 'itemType' in table && isStored(table.itemType ?? 0);

/** Whether the player has room for more of a thing. If not, they are told; `said` is a row of "TextTTS". */
export const allowsRoomFor = (ctrl: PanelControl, thing: Thing, said?: number): boolean =>
  allowsRoomForAll(ctrl, [{ ...thing, count: 1 }], said);

/** The same for several things. A warehouse that isn't full takes all of the next one. */
export function allowsRoomForAll(
  ctrl: PanelControl,
  things: readonly (Thing & { readonly count: number })[],
  said = 10125,
): boolean {
  const stored = things.filter(goesToWarehouse);
  const before = total(stored.slice(0, -1), ({ count }) => count);
  const { ItemManager } = game;
  const isFull = stored.length > 0 && ItemManager.getUsedWarehouseCount() + before >= ItemManager.getWarehouseMax();
  if (isFull) ctrl.refuse(text(10134), spoken(said));
  return !isFull;
}
