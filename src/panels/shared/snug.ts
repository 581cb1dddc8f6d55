import type { Node } from '../../engine/index.ts';

/** The room below the last part of a dialog. */
const EDGE = 40;

/** Makes a dialog as high as its list, with `more` room below it. */
export function snug(dialog: Node, name: string, more = 0): void {
  const list = dialog.find(name);
  if (list) dialog.height = list.y + list.height + more + EDGE;
}
