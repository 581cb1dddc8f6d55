import type { FocusItem } from '../../core/FocusItem.ts';
import { listRow, Node } from '../../engine/index.ts';

/** The record behind what the player chose: that of a tapped list row, or the `data` of a spoken entry. */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export const recordOf = (target: object, extra?: object): any =>
  target instanceof Node ? listRow(target)?.record : (extra as FocusItem | undefined)?.data;
