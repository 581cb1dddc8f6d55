import { outline, path } from '../draw.ts';
import { type Area, corners, type Piece, piece, rounded, spot, straight } from './land.ts';
import { land } from './things.ts';

/** What grows in a field: its ground, its rows and how wide they are. */
const crops = {
  rice: ['#b0ca76', '#bfd686', 9],
  water: [land.waterLight, '#9cc59a', 5],
  rape: ['#d9cf80', '#e8d987', 11],
  beans: ['#c8b07c', '#93b56a', 10],
  fallow: ['#cfbb89', '#c4ae7b', 4],
} as const;

type Crop = keyof typeof crops;

/** Fields of five by five cells, by the corner that lies highest. */
const beds: readonly (readonly [u: number, v: number, crop: Crop])[] = [
  [37, 1.6, 'rice'],
  [43, 1.6, 'water'],
  [49, 1.6, 'rape'],
  [55, 1.6, 'beans'],
  [37, -4.4, 'beans'],
  [43, -4.4, 'rice'],
  [49, -4.4, 'water'],
  [37, -10.4, 'water'],
  [43, -10.4, 'rape'],
  [25, 0.6, 'rice'],
  [19, 0.6, 'fallow'],
];

const size = 5.4;

export const fieldAreas: readonly Area[] = beds.map(([u, v]) => [u, v, u + size, v + size]);

/** A field with its bank around it and its rows of plants. */
export const fields: readonly Piece[] = beds.map(([u, v, crop]) => {
  const [ground, row, wide] = crops[crop];
  const points = corners([u, v, u + size, v + size]);
  const rows = Array.from({ length: 11 }, (_, i) => {
    const at = v + 0.6 + i * 0.42;
    return path(straight([spot(u + 0.6, at, -3), spot(u + size - 0.6, at, -3)], ''), 'none', outline(wide, row));
  });
  const inner = (by: number, lower = 0) =>
    rounded(corners([u + by, v + by, u + size - by, v + size - by], -lower), 0.06);
  return piece(
    points,
    path(rounded(points, 0.06), land.lawn, outline(10, land.shade)) +
      path(rounded(points, 0.06), land.lawn) +
      path(inner(0.2), land.earthDark) +
      path(inner(0.25, 4), ground) +
      rows.join(''),
  );
});
