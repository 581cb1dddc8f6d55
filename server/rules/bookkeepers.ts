import { BOOKKEEPER, refreshesADay } from '../../src/rules/orders.ts';
import { refuse } from '../turn/refusal.ts';
import type { Role } from '../turn/role.ts';
import * as tables from '../turn/tables.ts';

/** Counts an exchange of an order or bounty task. Each bookkeeper has a daily limit. */
export function useBookkeeper({ cards }: Role, id: number): void {
  const card = cards.find(({ card_id, level }) => card_id === id && level > 0);
  if (!card || tables.row('Card', id).career !== BOOKKEEPER) return refuse('not there', `no bookkeeper ${id}`);
  if (card.stationed_building || card.bounty_task_id) refuse('busy');
  if (card.refresh_last >= refreshesADay(tables, id, card.level, card.star_level)) refuse('no more today');
  card.refresh_last++;
}
