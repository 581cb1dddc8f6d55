import { game } from '../../core/game.ts';
import { type Label, tweens } from '../../engine/index.ts';

/** The number begins to run when the prize arrives at it. */
const DELAY = 300;
const TIME = 450;

/** A number on its way to what it is now. */
class Counter {
  #count: number;

  constructor(
    readonly label: Label,
    readonly inWords: (count: number) => string,
    count: number,
  ) {
    this.#count = count;
  }

  get count(): number {
    return this.#count;
  }
  set count(count: number) {
    this.#count = count;
    if (!this.label.destroyed) this.label.text = this.inWords(Math.round(count));
  }
}

const counters = new WeakMap<Label, Counter>();

/** Shows a number. One that has grown since it was last seen runs up to what it is now, for who sees it. */
export function countUp(label: Label, count: number, inWords: (count: number) => string = String): void {
  const counter = counters.get(label) ?? new Counter(label, inWords, count);
  counters.set(label, counter);
  tweens.stop(counter);
  if (count > counter.count && !game.AccessHandler.isAccessibility)
    tweens.to(counter, { count }, TIME, { delay: DELAY });
  else counter.count = count;
}
