import type { DotOptions } from '../../core/News.ts';
import { anyDue, due } from '../../managers/redpoints/news.ts';
import type { Inventory } from '../player/BackpackMethod.ts';

/** The dot sits at the picture, because the cell is much wider. */
export const atPicture: DotOptions = { layout: { right: -6, top: -6 } };

export const looksNews = (): boolean => anyDue('skin', 'head', 'frame', 'bubble');

export const roleNews = (): boolean => looksNews() || anyDue('levelReward', 'nextStage');

/** News in the backpack or the warehouse: of all items, of a tab, or of one item. */
export const goodsNews = (...where: readonly [Inventory, tab?: number | null, item?: number]): boolean =>
  due('bought', where) || due('usable', where);
