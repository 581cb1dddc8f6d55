/** States of a card in the matching game. */
export const DOWN = 0;
export const TURNING = 1;
export const UP = 2;
export const FOUND = 3;

/** A card as it lies on the board. The fields stand in the order in which they are saved. */
export interface FlopCard {
  /** Pictures of "ResourceUI". Two cards with the same front are a pair. */
  readonly backId: number;
  readonly frontId: number;
  /** The name stays in the language in which the board was laid out. */
  readonly name: string;
  type: number;
  readonly index: number;
}

const isCard = (card: Partial<FlopCard> | null, place: number): boolean =>
  typeof card?.name === 'string' &&
  Number.isInteger(card.backId) &&
  Number.isInteger(card.frontId) &&
  card.index === place &&
  [DOWN, TURNING, UP, FOUND].includes(card.type ?? -1);

/** Reads a saved board. Damaged ones, and those with another number of cards, count as none. */
export function readBoard(text: string, count: number): FlopCard[] | undefined {
  try {
    const board: unknown = JSON.parse(text);
    if (!Array.isArray(board) || board.length !== count || !board.every(isCard)) return;
    return board.map(({ backId, frontId, name, type, index }) => ({ backId, frontId, name, type, index }));
  } catch {
    return;
  }
}

export const pairsFound = (board: readonly FlopCard[]): number => board.filter(({ type }) => type === FOUND).length / 2;
