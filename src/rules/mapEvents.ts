import type { Tables } from '../core/tables.gen.ts';
import { total } from './total.ts';

/** What an option of a map event asks for. */
export enum Ask {
  Thing = 1,
  Score = 2,
  Stars = 3,
  Trade = 4,
  Cards = 5,
  Dice = 6,
  Team = 7,
}

/** An option; its parameters mean something else for each kind. */
export type Option = Pick<Tables['EventSelect'], 'eventfunctionType' | 'eventfunctionParam'>;

/** Somebody who could be sent. */
export interface Candidate {
  readonly id: number;
  readonly star: number;
  readonly score: number;
  readonly trade: number;
}

/** The card that an option asks for by name; 0 when the player chooses. */
export const namedCard = ({ eventfunctionType: ask, eventfunctionParam: [card = 0] }: Option): number =>
  ask === Ask.Stars || ask === Ask.Cards ? card : 0;

/** Why somebody can't be sent: too few stars, another trade, too low a score. */
export function flawOf(
  { eventfunctionType: ask, eventfunctionParam: [first = 0, least = 0] }: Option,
  { star, score, trade }: Candidate,
): 'star' | 'trade' | 'score' | undefined {
  if (ask === Ask.Stars && star < least) return 'star';
  if ((ask === Ask.Trade || (ask === Ask.Team && first)) && trade !== first) return 'trade';
  if (ask === Ask.Trade && score < least) return 'score';
}

/** How many can be sent at most. */
export const mostCards = ({ eventfunctionType: ask, eventfunctionParam: [, , most = 0] }: Option): number =>
  ask === Ask.Team ? most : Number.POSITIVE_INFINITY;

/** What a crew still lacks: more of them, or a higher score together. */
export function lackOf(
  { eventfunctionType: ask, eventfunctionParam: [, second = 0, third = 0] }: Option,
  crew: readonly Candidate[],
): 'cards' | 'score' | undefined {
  if (ask === Ask.Team) return total(crew, ({ score }) => score) < second ? 'score' : undefined;
  return crew.length < (ask === Ask.Cards ? second : third) ? 'cards' : undefined;
}

/** Whether a game of dice has come to its end: by points, or because all throws are made. */
export function isDiceOver(
  { eventfunctionParam: [points = 0, throws = 0] }: Option,
  last: number,
  made: number,
): boolean {
  return made > 0 && (made >= throws || last >= points);
}
