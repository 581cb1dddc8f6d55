import type { Node } from '../../engine/index.ts';

/** The room below the last part of a dialog. */
const EDGE = 40;

/** Makes a dialog end where its list does, which is as high as its rows; below it may be room for more. */
export function snug(dialog: Node, name: string, more = 0): void {
  const list = dialog.find(name);
  if (list) dialog.height = list.y + list.height + more + EDGE;
}
