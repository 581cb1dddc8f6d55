import { at, type Picture, type Pictures, picture, shape } from './draw.ts';
import { height, type Piece, width } from './ground/land.ts';
import { town } from './ground/scene.ts';

/** The ground of the town map is one picture in tiles. */
const step = 499;
/** They overlap: a screen that smooths edges looks past them, and from far away a seam would show. */
const overlap = 4;
const columns = 13;
const rows = 7;

type Bounds = Piece['box'];

const drawn = ([left, top, right, bottom]: Bounds) =>
  town
    .map(([pieces, opacity]) => {
      const seen = pieces.filter(({ box: [x0, y0, x1, y1] }) => x1 > left && x0 < right && y1 > top && y0 < bottom);
      return shape('g', { opacity }, ...seen.map(({ shapes }) => shapes));
    })
    .join('');

function tile(row: number, column: number): Picture {
  const [left, top] = [column * step, row * step];
  const [right, bottom] = [Math.min(left + step + overlap, width), Math.min(top + step + overlap, height)];
  return picture(right - left, bottom - top, at(-left, -top, drawn([left, top, right, bottom])));
}

/** How much smaller the whole of it is, for where a piece is still on its way. */
const far = 12;

const all = at(0, 0, drawn([0, 0, width, height]), 1 / far);

export default {
  'map/far.png': picture(Math.round(width / far), Math.round(height / far), all),
  ...Object.fromEntries(
    Array.from({ length: rows * columns }, (_, i) => {
      const [row, column] = [Math.floor(i / columns), i % columns];
      return [`map/town_${row + 1}_${column + 1}.png`, tile(row, column)];
    }),
  ),
} satisfies Pictures;
