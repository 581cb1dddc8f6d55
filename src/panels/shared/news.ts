import type { DotOptions } from '../../core/News.ts';
import { anyDue, due } from '../../managers/redpoints/news.ts';
import type { Inventory } from '../player/belongings.ts';

// What is said in place of "new", in "TextTTS".
export const REWARD = 10171;
export const ENOUGH = 78010;
export const NEXT_STAGE = 10568;

/** Where a cell is much wider than its picture, the dot belongs to the picture. */
export const atPicture: DotOptions = { layout: { right: -6, top: -6 } };

export const looksNews = (): boolean => anyDue('skin', 'head', 'frame', 'bubble');

export const roleNews = (): boolean => looksNews() || anyDue('levelReward', 'nextStage');

/** Of the backpack or the warehouse: all things, those of a tab, or one. */
export const goodsNews = (...where: readonly [Inventory, tab?: number | null, item?: number]): boolean =>
  due('bought', where) || due('usable', where);
