import { Graphics } from 'pixi.js';

const WIDTH = 6;
/** From the edge of the box. */
const GAP = 3;
/** It stays long enough to be seen. */
const LEAST = 40;

/** Shows which part of its content a box shows, along one of its sides. */
export class ScrollBar extends Graphics {
  #length = 0;

  /** The content can move by `end` and has moved by `at`; the box is so long along the bar and so wide across it. */
  show(at: number, end: number, long: number, wide: number): void {
    const length = Math.max(LEAST, (long * long) / (long + end));
    if (length !== this.#length)
      this.clear()
        .roundRect(0, 0, length, WIDTH, WIDTH / 2)
        .fill('#7f5b3173');
    this.#length = length;
    const place = (long - length) * Math.max(0, Math.min(1, at / end));
    // Drawn lying; it stands on its left end.
    if (this.angle) this.position.set(wide - GAP, place);
    else this.position.set(place, wide - GAP - WIDTH);
  }
}
