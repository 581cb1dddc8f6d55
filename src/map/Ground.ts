import { game } from '../core/game.ts';
import { Image, loader, type Node } from '../engine/index.ts';
import type { View } from './DragHandler.ts';

/** Pictures that overlap a little, row by row; the first one is in row 1001 of "ResourceMap". */
const PIECES = { columns: 13, rows: 7, step: 499, first: 1001 } as const;

/** The size of all pieces together. */
export const GROUND = { width: 6107, height: 3493 } as const;

/** The whole ground in a small picture, which shows while a piece is loading. */
const FAR = 'resources/image/map/far.png';

/** Rows and columns beyond the edges of the screen that are loaded, and those that are kept. */
const AHEAD = 1;
const STAYS = 2;

interface Piece {
  readonly column: number;
  readonly row: number;
  readonly image: Image;
}

/** The ground under the town. A phone can't hold all of it, so pieces are loaded and removed as the map moves. */
export class Ground {
  readonly #layer: Node;
  readonly #pieces: Piece[] = [];
  /** The first and the last column and row in sight. */
  #sight: readonly number[] = [];

  /** The map raises `moved` with the part in view when it has moved. */
  constructor(map: Node, layer: Node) {
    this.#layer = layer;
    const far = this.#add('far', 0, 0);
    for (let row = 0; row < PIECES.rows; row++)
      for (let column = 0; column < PIECES.columns; column++)
        this.#pieces.push({
          column,
          row,
          image: this.#add(`tile_${row + 1}_${column + 1}`, PIECES.step * column, PIECES.step * row),
        });
    for (const { image } of this.#pieces) image.culled = true;
    map.on('moved', this.#look, this);
    void loader.whenQuiet().then(() => {
      far.resize(GROUND.width, GROUND.height);
      far.skin = FAR;
    });
  }

  #add(name: string, x: number, y: number): Image {
    return this.#layer.add(Object.assign(new Image(), { name, x, y, mouseEnabled: false }));
  }

  #look({ left, top, right, bottom }: View): void {
    const sight = [left, right, top, bottom].map((length) => Math.floor(length / PIECES.step));
    if (sight.every((end, i) => end === this.#sight[i])) return;
    this.#sight = sight;
    this.#come(0);
    for (const piece of this.#pieces) {
      // The graphics card needs only what shows. What has shown stays near by, as the map may go to and fro.
      if (this.#isNear(piece, 0)) piece.image.culled = false;
      else if (!this.#isNear(piece, AHEAD)) piece.image.culled = true;
      if (piece.image.skin && !this.#isNear(piece, STAYS)) leave(piece.image);
    }
    void loader.whenQuiet().then(() => this.#come(AHEAD));
  }

  /** Loads the pieces in sight, and some around them. */
  #come(around: number): void {
    for (const piece of this.#pieces)
      if (!piece.image.skin && this.#isNear(piece, around))
        piece.image.skin =
          game.JsonTool.getExcelData('ResourceMap', PIECES.first + PIECES.columns * piece.row + piece.column)?.url ??
          '';
  }

  #isNear({ column, row }: Piece, around: number): boolean {
    const [left = 0, right = 0, top = 0, bottom = 0] = this.#sight;
    return column >= left - around && column <= right + around && row >= top - around && row <= bottom + around;
  }
}

function leave(image: Image): void {
  const { skin } = image;
  image.skin = '';
  loader.release(skin);
}
