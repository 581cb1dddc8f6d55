import type { Node } from '../../engine/index.ts';

/** Whether a node is the box of this name, or lies in it. */
export const isWithin = (node: Node | undefined, box: string): boolean =>
  node !== undefined && (node.name === box || isWithin(node.parentNode, box));
