import { Label, type Node } from '../../src/engine/index.ts';

/** The texts that show on a node. */
export function textsOf(node: Node | undefined): string[] {
  if (!node?.visible) return [];
  const own = node instanceof Label && node.text ? [node.text] : [];
  return [...own, ...node.nodes.flatMap(textsOf)];
}
