import type { List, Node } from '../../engine/index.ts';

/** Lets the second of two lists begin where the first one ends, which is as wide as what it shows. */
export function inOneRow(box: Node, first: string, second: string, gap: number): void {
  const { x, width } = box.find(first) as List;
  (box.find(second) as List).x = x + width + gap;
}
