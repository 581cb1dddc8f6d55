import { game } from '../../core/game.ts';
import type { RewardEntry } from '../../core/needs.ts';

/** The whole number; hourglass sand is a time. */
export const exactCount = ({ id, count }: Pick<RewardEntry, 'id' | 'count'>): string =>
  game.Utilities.accelerateTime(id, count);

/** The amount as it is shown: large numbers are short, and hourglass sand is a time. */
export function countOf({ table, count }: Pick<RewardEntry, 'table' | 'count'>): string {
  const words = game.Utilities.accelerateTime(table?.id ?? 0, count);
  return words === String(count) ? game.StringUtil.formatNumber(count) : words;
}
