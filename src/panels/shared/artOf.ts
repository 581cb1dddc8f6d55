import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';

/** The pictures of a thing, for the record of its cell in a list. */
export function artOf({ table }: Pick<RewardEntry, 'table'>): { Bg: string; Icon: string; Frame: string } {
  if (!table) return { Bg: '', Icon: '', Frame: '' };
  const { bg, icon, frame } = game.ItemManager.getItemResByQuality(table);
  return { Bg: bg, Icon: icon, Frame: frame };
}
