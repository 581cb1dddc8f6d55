import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';

type Shown = Pick<RewardEntry, 'table'>;

/** The pictures of a thing, for the record of a list's cell. */
export function artOf({ table }: Shown): { Bg: string; Icon: string } {
  if (!table) return { Bg: '', Icon: '' };
  const { bg, icon } = game.ItemManager.getItemResByQuality(table);
  return { Bg: bg, Icon: icon };
}

/** The same with a frame in the colour of the quality. */
export const framedArtOf = (thing: Shown): { Bg: string; Icon: string; Frame: string } => ({
  ...artOf(thing),
  Frame: thing.table ? game.ItemManager.getItemResByQuality(thing.table).frame : '',
});
