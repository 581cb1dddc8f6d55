import { game } from '../../core/game.ts';
import { isWithinReach } from '../role/reach.ts';
import type { CardRecord } from './cardRecords.ts';

export interface CardListEntry extends CardRecord {
  /** Its conditions are met and its price can be paid; for cards that the player has, too. */
  readonly canRecruit: boolean;
}

/** Each way to sort cards puts the highest value first. */
const sorts: Readonly<Record<number, (card: CardRecord) => number>> = {
  1: ({ level }) => level,
  2: ({ star }) => star,
  3: ({ refreshTimes }) => refreshTimes,
};

const filters: Readonly<Record<number, (card: CardRecord) => boolean>> = {
  1: ({ level }) => level > 0,
  2: ({ level }) => level === 0,
};

/**
 * All cards that the card screens show, sorted by score, or first by level (1), stars (2) or used refreshes (3);
 * with a filter only those that the player has (1), or hasn't (2).
 */
export function initCardByType(sort = 0, filter = 0): CardListEntry[] {
  const first = sorts[sort] ?? (() => 0);
  return game.JsonTool.getExcelData('Card')
    .filter((row) => row.isShow)
    .map((row) => ({ ...game.CardManager.getCard(row.id), canRecruit: isWithinReach(row) }))
    .filter(filters[filter] ?? (() => true))
    .sort(
      (a, b) =>
        first(b) - first(a) ||
        b.score - a.score ||
        Number(b.canRecruit) - Number(a.canRecruit) ||
        (a.level || b.level ? 0 : (a.table.order ?? 0) - (b.table.order ?? 0)) ||
        (a.table.quality ?? 0) - (b.table.quality ?? 0) ||
        a.id - b.id,
    );
}
