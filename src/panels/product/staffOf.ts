import { game } from '../../core/game.ts';
import type { CardHire, CardRecord } from '../../managers/cards/CardManager.ts';
import type { Line } from './productionLine.ts';

/** The place of a worker, for one line: free, on this line, or busy elsewhere. */
export type Where = 'free' | 'here' | 'busy';

/** A card or a helper for a line. */
export type Member = { readonly where: Where } & (
  | { readonly isHire: false; readonly card: CardRecord }
  | { readonly isHire: true; readonly card: CardHire; readonly isHired: boolean }
);

/** The type of helpers that are given. All others are hired. */
export const GIVEN = 2;

/** Cards on a bounty task have no building, but are busy. */
function whereIs({ buildingId, productionLineId, bountyTaskId }: CardRecord | CardHire, line: Line): Where {
  if (bountyTaskId || (buildingId && buildingId !== line.building.id)) return 'busy';
  if (productionLineId && productionLineId !== line.id) return 'busy';
  return buildingId ? 'here' : 'free';
}

/** The player's cards with a trade of the building, the best free ones first; then the helpers. */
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
