import type { FocusItem } from '../../core/words.ts';
import { listRow, Node } from '../../engine/index.ts';

/** The `data` of the tapped row or of the spoken entry. */
// biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
export const recordOf = (target: object, extra?: object): any =>
  target instanceof Node ? listRow(target)?.record.data : (extra as FocusItem | undefined)?.data;
