import { ease, type Node, type Step, tweens } from '../../engine/index.ts';

/** Two hops of a node that stands at this height. */
export const twoHops = (y: number): Step<Node> => [
  { position: { y: y - 28 } },
  130,
  { ease: ease.Quadratic.Out, yoyo: true, repeat: 3 },
];

/** Lets a node hop after this many milliseconds. */
export function hop(node?: Node, delay = 0): void {
  if (!node || tweens.moves(node)) return;
  const [values, ms, options] = twoHops(node.position.y);
  tweens.to(node, values, ms, { ...options, delay });
}
