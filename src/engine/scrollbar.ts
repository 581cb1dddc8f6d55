import { Graphics } from 'pixi.js';

const WIDTH = 6;
/** The distance from the edge of the box. */
const GAP = 3;
/** What a box needs beside its content to keep the bar clear of it. */
export const BAR_ROOM = WIDTH + 2 * GAP;
/** The least length of the bar. */
const LEAST = 40;

/** Shows along a side of a box which part of the content is visible. */
export class ScrollBar extends Graphics {
  #length = 0;

  /** The content has moved by `at` of `end`. `long` and `wide` are the sides of the box along and across the bar. */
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
