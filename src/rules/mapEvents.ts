import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

/** The things that an option of a map event can ask for. */
export enum Ask {
  Thing = 1,
  Score = 2,
  Stars = 3,
  Trade = 4,
  Cards = 5,
  Dice = 6,
  Team = 7,
}

/** An option. The meaning of its parameters depends on its kind. */
export type Option = Pick<Tables['EventSelect'], 'eventfunctionType' | 'eventfunctionParam'>;

/** A card that could be sent. */
export interface Candidate {
  readonly id: number;
  readonly star: number;
  readonly score: number;
  readonly trade: number;
}

/** The card that an option names; 0 when the player chooses. */
export const namedCard = ({ eventfunctionType: ask, eventfunctionParam: [card = 0] }: Option): number =>
  ask === Ask.Stars || ask === Ask.Cards ? card : 0;

/** The reason why a card can't be sent: too few stars, another trade, too low a score. */
export function flawOf(
  { eventfunctionType: ask, eventfunctionParam: [first = 0, least = 0] }: Option,
  { star, score, trade }: Candidate,
): 'star' | 'trade' | 'score' | undefined {
  if (ask === Ask.Stars && star < least) return 'star';
  if ((ask === Ask.Trade || (ask === Ask.Team && first)) && trade !== first) return 'trade';
  if (ask === Ask.Trade && score < least) return 'score';
}

export const mostCards = ({ eventfunctionType: ask, eventfunctionParam: [, , most = 0] }: Option): number =>
  ask === Ask.Team ? most : Number.POSITIVE_INFINITY;

/** The reason why a crew can't set out yet: too few cards, or too low a score together. */
export function lackOf(
  { eventfunctionType: ask, eventfunctionParam: [, second = 0, third = 0] }: Option,
  crew: readonly Candidate[],
): 'cards' | 'score' | undefined {
  if (ask === Ask.Team) return total(crew, ({ score }) => score) < second ? 'score' : undefined;
  return crew.length < (ask === Ask.Cards ? second : third) ? 'cards' : undefined;
}

/** A game of dice ends when the points are reached, or when all throws are made. */
export const isDiceOver = ({ eventfunctionParam: [points = 0, throws = 0] }: Option, last: number, made: number) =>
  made > 0 && (made >= throws || last >= points);
