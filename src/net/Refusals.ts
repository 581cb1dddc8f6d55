import { game } from '../core/game.ts';

/** A press may send several requests, which the server refuses one by one. The player learns each reason only once. */
export class Refusals {
  /** The presses whose requests are under way, by the time of their touch. */
  readonly #presses = new Set<number>();
  #last?: number;
  /** What the player was told since the last press that has asked for something. */
  readonly #reasons = new Set<number>();

  /** A request goes out. `isAlone`: all earlier ones have been answered. */
  ask(isAlone: boolean): void {
    const { touched } = game.Perception;
    if (isAlone) this.#presses.clear();
    if (touched !== this.#last) this.#reasons.clear();
    this.#last = touched;
    this.#presses.add(touched);
  }

  /** Returns whether the player knows this reason. While several presses are under way, it may belong to another one. */
  repeats(reason: number): boolean {
    const isKnown = this.#presses.size === 1 && this.#reasons.has(reason);
    this.#reasons.add(reason);
    return isKnown;
  }
}
