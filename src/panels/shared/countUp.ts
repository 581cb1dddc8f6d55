import { game } from '../../core/game.ts';
import { ease, type Label, tweens } from '../../engine/index.ts';

/** Milliseconds until the first part of a prize arrives at the number, and from then on until all of it has. */
const DELAY = 520;
const TIME = 300;

/** A number that runs up to its new value. */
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

/** Shows a number. In play by sight it runs up if it has grown since it was last shown. */
export function countUp(label: Label, count: number, inWords: (count: number) => string = String): void {
  const counter = counters.get(label) ?? new Counter(label, inWords, count);
  counters.set(label, counter);
  tweens.stop(counter);
  if (count > counter.count && !game.AccessHandler.isAccessibility)
    tweens.to(counter, { count }, TIME, { delay: DELAY, ease: ease.Quadratic.Out });
  else counter.count = count;
}
