import type { Node } from '../engine/index.ts';
import type { View } from './DragHandler.ts';

/** The size of a house around the point on which it stands, with the things that float over it. */
const REACH = { aside: 220, up: 520, down: 40 } as const;

/** The part of the screen's size by which the drawn area is larger, so that it rarely has to change. */
const MORE = 0.2;

/**
 * Draws only the nodes near the screen: most of the town lies beyond its edges. The map raises `moved` with the part in view when it
 * has moved, and a node that changes its place raises `placed` on the layer. The layer raises `seen` when other nodes
 * have come into sight.
 */
export class Sight {
  readonly #layer: Node;
  #area: View = { left: 0, top: 0, right: 0, bottom: 0 };

  constructor(map: Node, layer: Node) {
    this.#layer = layer;
    map.on('moved', this.#look, this);
    layer.on('placed', this.#show, this);
  }

  /** Chooses the nodes anew once the screen leaves the drawn area. */
  #look(view: View): void {
    const { x, y } = this.#layer;
    const [left, top, right, bottom] = [view.left - x, view.top - y, view.right - x, view.bottom - y];
    const area = this.#area;
    if (left >= area.left && top >= area.top && right <= area.right && bottom <= area.bottom) return;
    const [width, height] = [(right - left) * MORE, (bottom - top) * MORE];
    this.#area = { left: left - width, top: top - height, right: right + width, bottom: bottom + height };
    for (const node of this.#layer.nodes) this.#show(node);
    this.#layer.emit('seen');
  }

  #show(node: Node): void {
    // The layer of cells covers the whole map.
    if (node.width === this.#layer.width) return;
    const { left, top, right, bottom } = this.#area;
    const isAside = node.x < left - REACH.aside || node.x > right + REACH.aside;
    node.culled = isAside || node.y < top - REACH.down || node.y > bottom + REACH.up;
  }
}
