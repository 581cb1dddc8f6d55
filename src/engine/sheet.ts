import { Rectangle, TextureSource } from 'pixi.js';

/** Pixels around a picture that stay empty: where it is drawn smaller, its neighbours would show at its edges. */
export const GAP = 2;

/** The height of the row for a picture. There are few, so that a picture fits where another one has been. */
export function rowFor(height: number): number {
  const step = Math.max(8, 2 ** Math.floor(Math.log2(height)) / 4);
  return Math.ceil((height + GAP) / step) * step;
}

/** Pictures side by side. */
interface Row {
  readonly y: number;
  readonly height: number;
  readonly places: Rectangle[];
}

/** A texture that many pictures share: each one of their own would take the graphics card a step of its own. */
export class Sheet extends TextureSource {
  readonly #rows: Row[] = [];

  /** Takes a free place for a picture of this size, with the room around it, if there is one. */
  take(width: number, height: number): Rectangle | undefined {
    const [wide, high] = [width + GAP, rowFor(height)];
    const y = this.#rows.reduce((end, row) => end + row.height, 0);
    const isFull = y + high > this.height;
    for (const row of this.#rows) {
      // A higher row wastes less than another sheet.
      const place = (isFull ? row.height >= high : row.height === high) && this.#placeIn(row, wide, high);
      if (place) return place;
    }
    if (isFull) return undefined;
    const row = { y, height: high, places: [] };
    this.#rows.push(row);
    this.#rows.sort((a, b) => a.height - b.height);
    return this.#placeIn(row, wide, high);
  }

  #placeIn({ y, places }: Row, width: number, height: number): Rectangle | undefined {
    let x = 0;
    let i = 0;
    for (let next = places[0]; next && next.x < x + width; next = places[++i]) x = next.right;
    if (x + width > this.width) return undefined;
    const place = new Rectangle(x, y, width, height);
    places.splice(i, 0, place);
    return place;
  }

  free({ x, y }: Rectangle): void {
    const places = this.#rows.find((row) => row.y === y)?.places ?? [];
    places.splice(
      places.findIndex((place) => place.x === x),
      1,
    );
  }
}
