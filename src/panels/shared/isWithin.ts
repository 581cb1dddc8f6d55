import type { Node } from '../../engine/index.ts';

/** Whether a node lies in the box of this name, or is that box. */
export const isWithin = (node: Node | undefined, box: string): boolean =>
  node !== undefined && (node.name === box || isWithin(node.parentNode, box));
