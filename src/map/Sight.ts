import { type Node, stage } from '../engine/index.ts';

/** How far a house reaches beyond the point on which it stands, with all that floats over it. */
const REACH = { aside: 220, up: 520, down: 40 } as const;

/** How far beyond the screen the town is drawn, in its widths and heights, so that one rarely has to look again. */
const MORE = 0.2;

/**
 * Draws only what is near the screen: most of the town lies beyond its edges. The map raises `moved` when it has moved,
 * and what comes to another place on the layer raises `placed` there. The layer raises `seen` when other things have
 * come into sight.
 */
export class Sight {
  readonly #layer: Node;
  #area = { left: 0, top: 0, right: 0, bottom: 0 };

  constructor(map: Node, layer: Node) {
    this.#layer = layer;
    map.on('moved', this.#look, this);
    layer.on('placed', this.#show, this);
  }

  /** Looks around again once the screen has left the part of the map that is drawn. */
  #look(): void {
    const { x: left, y: top } = this.#layer.fromStage(0, 0);
    const { x: right, y: bottom } = this.#layer.fromStage(stage.width, stage.height);
    const area = this.#area;
    if (left >= area.left && top >= area.top && right <= area.right && bottom <= area.bottom) return;
    const [width, height] = [(right - left) * MORE, (bottom - top) * MORE];
    this.#area = { left: left - width, top: top - height, right: right + width, bottom: bottom + height };
    for (const node of this.#layer.nodes) this.#show(node);
    this.#layer.emit('seen');
  }

  #show(node: Node): void {
    // The cells lie everywhere.
    if (node.width === this.#layer.width) return;
    const { left, top, right, bottom } = this.#area;
    const isAside = node.x < left - REACH.aside || node.x > right + REACH.aside;
    node.culled = isAside || node.y < top - REACH.down || node.y > bottom + REACH.up;
  }
}
