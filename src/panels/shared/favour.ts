import { Picture, Show } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { text } from '../../core/words.ts';

/** The favour for a heart, and the most hearts of a person. */
const HEART = 10;
export const MOST_HEARTS = 5;

export const heartsOf = (favour: number): number => Math.floor(favour / HEART);

/** "23/30": the favour, and the favour for the next heart; at the highest favour only that. */
export const favourWords = (favour: number, most: number): string =>
  favour < most ? text(Show.progress, favour, HEART * (heartsOf(favour) + 1)) : String(favour);

/** The hearts, as records of a list. */
export const favourHearts = (favour: number): { Heart: string }[] =>
  Array.from({ length: MOST_HEARTS }, (_, i) => ({
    Heart: uiPicture(i < heartsOf(favour) ? Picture.heart : Picture.emptyHeart),
  }));
