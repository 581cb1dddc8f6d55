import { game } from '../../core/game.ts';
import { FEATURE } from '../../rules/features.ts';
import type { CardRecord } from '../cards/CardManager.ts';
import { checkFunctionOpen, isMet, isWithinReach } from '../role/reach.ts';

/** Tests one card, or without an id whether any card of the player passes. */
function some(id: number | undefined, test: (card: CardRecord) => boolean): boolean {
  if (!checkFunctionOpen(FEATURE.cards)) return false;
  const cards = id === undefined ? game.CardManager.getAllCards() : [game.CardManager.getCard(id)];
  return cards.some((card) => card.level > 0 && test(card));
}

export function checkCardUpgradeRedPoint(id?: number): boolean {
  const { count } = game.ItemManager.getCardUpgradeItem();
  return some(id, (card) => {
    const { done, span } = game.CardManager.getLevelProgress(card);
    return span > done && span - done <= count && isMet(game.CardManager.getLevelTable(card.level + 1, card.id));
  });
}

export const checkCardStarRedPoint = (id?: number): boolean => some(id, (card) => game.CardManager.canUpStar(card.id));

/** Cards that the list never shows can't be recruited there. */
export function checkCardRecruitRedPoint(id?: number): boolean {
  if (!checkFunctionOpen(FEATURE.cards)) return false;
  const held = new Set(game.CardManager.getAllCards().map((card) => card.id));
  const rows = id === undefined ? game.JsonTool.getExcelData('Card') : [game.JsonTool.findRow('Card', id)];
  return rows.some((row) => row?.isShow && !held.has(row.id) && isWithinReach(row));
}

export const checkCardStoryRewardRedPoint = ([id, order]: readonly number[] = []): boolean =>
  some(id, (card) =>
    order === undefined
      ? game.CardManager.hasStoryReward(card.id)
      : game.CardManager.canReceiveStoryReward(card.id, order),
  );
