import type { Node, Touch } from '../engine/index.ts';

/** The direction of a sweep; "none" when the finger hardly moved. */
export type Sweep = 'up' | 'down' | 'left' | 'right' | 'none';

/**
 * Tells the direction of a finger that sweeps across a node, which must be solid.
 * The node raises "sweeping" at every move and "sweep" at the end, each with the direction.
 */
export class SwipeDetector {
  readonly #node: Node;
  /** The shortest way that counts as a sweep, on either axis. */
  readonly #threshold: number;
  /** The landing of the finger, while it is down. */
  #start?: Touch;

  constructor(node: Node, threshold = 150) {
    this.#node = node;
    this.#threshold = threshold;
    node.on('press', (touch: Touch) => {
      this.#start = touch;
    });
    node.on('move', (touch: Touch) => this.#tell('sweeping', touch));
    node.on('release', this.#end, this);
    node.on('leave', this.#end, this);
  }

  #end(touch: Touch): void {
    this.#tell('sweep', touch);
    this.#start = undefined;
  }

  #tell(event: 'sweeping' | 'sweep', touch: Touch): void {
    if (this.#start) this.#node.emit(event, this.#direction(touch.x - this.#start.x, touch.y - this.#start.y));
  }

  /** Four equal sectors. */
  #direction(dx: number, dy: number): Sweep {
    if (Math.max(Math.abs(dx), Math.abs(dy)) < this.#threshold) return 'none';
    const angle = (Math.atan2(dy, dx) * 180) / Math.PI;
    if (angle > -45 && angle <= 45) return 'right';
    if (angle > 45 && angle <= 135) return 'down';
    return angle > -135 && angle <= -45 ? 'up' : 'left';
  }
}
