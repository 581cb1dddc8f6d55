import { frames, type Node, stage } from '../engine/index.ts';
import type { View } from './DragHandler.ts';

/** How often the signs are checked while the map moves, in milliseconds. */
const PAUSE = 250;

/** A sign may reach so far under a button before it is hidden. */
const OVERLAP = 12;

/**
 * The signs that float over the town, such as the bubble over a house where something waits. None shows cut off by a
 * button, and none while buildings are moved, where they would lie over the tools.
 */
export class Signs {
  #covers: readonly View[] = [];
  #areHidden = false;
  #isWaiting = false;

  constructor(private readonly town: Node) {
    town.parentNode?.on('moved', this.#wait, this);
    town.on('lifted', (sign: Node) => {
      if (this.#areHidden) sign.veiled = true;
    });
  }

  /** Tells which parts of the screen cover the town now. */
  cover(areas: readonly View[]): void {
    this.#covers = areas;
    this.#look();
  }

  hide(areHidden: boolean): void {
    this.#areHidden = areHidden;
    this.#look();
  }

  #wait(): void {
    if (this.#isWaiting) return;
    this.#isWaiting = true;
    frames.once(PAUSE, this.town, this.#lookAgain);
  }

  readonly #lookAgain = (): void => {
    this.#isWaiting = false;
    this.#look();
  };

  #look(): void {
    for (const sign of this.town.lifted) sign.veiled = this.#areHidden || this.#isCovered(sign);
  }

  #isCovered(sign: Node): boolean {
    if (!sign.visible || stage.isByEar) return false;
    const [from, to] = [sign.toStage(OVERLAP, OVERLAP), sign.toStage(sign.width - OVERLAP, sign.height - OVERLAP)];
    // Less than half of a sign, at the edge of the screen, says nothing.
    const middle = (from.x + to.x) / 2;
    if (middle < 0 || middle > stage.width) return true;
    return this.#covers.some(
      ({ left, top, right, bottom }) => from.x < right && to.x > left && from.y < bottom && to.y > top,
    );
  }
}
