import type { List, Node } from '../../engine/index.ts';

/** Puts the second list at the end of the first one, whose width depends on its content. */
export function inOneRow(box: Node, first: string, second: string, gap: number): void {
  const { x, width } = box.find(first) as List;
  (box.find(second) as List).x = x + width + gap;
}
