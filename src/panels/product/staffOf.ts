import { game } from '../../core/game.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import type { Line } from './productionLine.ts';

/** Where somebody is, as seen from a line. */
export type Where = 'free' | 'here' | 'busy';

/** Somebody who can work on a line, now or when they are hired. */
export type Member = { readonly where: Where } & (
  | { readonly isHire: false; readonly card: CardRecord }
  | { readonly isHire: true; readonly card: CardHire; readonly isHired: boolean }
);

/** Helpers of this kind are given; all others are hired. */
export const GIVEN = 2;

/** Whoever does a bounty has no building, and still is busy. */
function whereIs({ buildingId, productionLineId, bountyTaskId }: CardRecord | CardHire, line: Line): Where {
  if (bountyTaskId || (buildingId && buildingId !== line.building.id)) return 'busy';
  if (productionLineId && productionLineId !== line.id) return 'busy';
  return buildingId ? 'here' : 'free';
}

/** The player's own staff of the building's trades, the best of those who aren't busy first; then the helpers. */
export function staffOf(line: Line): Member[] {
  const { cardCareer } = line.building.table;
  const own = game.CardManager.getAllCards()
    .filter(({ table }) => cardCareer.includes(table.career ?? 0))
    .map((card): Member => ({ card, isHire: false, where: whereIs(card, line) }))
    .sort((a, b) => Number(a.where === 'busy') - Number(b.where === 'busy') || b.card.score - a.card.score);
  const helpers = game.CardManager.getAllCardHire()
    .map((card) => ({ card, isHire: true as const, isHired: card.expiredTime > 0, where: whereIs(card, line) }))
    .filter(({ card, isHired }) => isHired || card.table.tempType !== GIVEN)
    .sort((a, b) => (a.card.table.order ?? 0) - (b.card.table.order ?? 0));
  return [...own, ...helpers];
}
