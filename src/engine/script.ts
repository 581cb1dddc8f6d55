import { frames } from './frames.ts';
import type { Node } from './node.ts';

/** Behaviour that belongs to a node. It runs while the node hangs on the stage: `node.attach(new Walker())`. */
export class Script {
  /** The node that it was attached to. */
  node!: Node;
  #awake = false;
  #started = false;

  /** The node is on the stage for the first time. */
  awake(): void {}
  /** The node is on the stage, again or for the first time. */
  enable(): void {}
  /** The first frame begins. */
  start(): void {}
  /** Every frame, with the milliseconds since the last one. */
  update(_passed: number): void {}
  /** The node left the stage. */
  disable(): void {}
  /** The node ends. */
  destroy(): void {}

  /** The node came onto the stage. */
  enter(): void {
    if (!this.#awake) this.awake();
    this.#awake = true;
    this.enable();
    if (!this.#started || this.update !== Script.prototype.update) frames.each(this, this.#frame);
  }

  /** The node left the stage. */
  leave(): void {
    frames.clearAll(this);
    this.disable();
  }

  #frame(passed: number): void {
    if (!this.#started) this.start();
    this.#started = true;
    if (this.update === Script.prototype.update) frames.clear(this, this.#frame);
    else this.update(passed);
  }
}
