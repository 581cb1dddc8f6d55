import { path } from '../draw.ts';
import { mix, recolour } from '../recolour.ts';
import { height, type Piece, type Point, plots, roads, soft, spot, width } from './land.ts';

/** Night comes from outside: how many cells from the town each of its veils begins. */
const veils = [1.6, 4.2, 7.4, 11.5] as const;
const night = '#1f4272';
const strength = 0.17;

const town = [...plots, ...roads];

/** How many cells a place lies outside the town. */
const away = (u: number, v: number) =>
  Math.min(...town.map(([u0, v0, u1, v1]) => Math.hypot(Math.max(u0 - u, 0, u - u1), Math.max(v0 - v, 0, v - v1))));

/** What stands outside, in the colours of the night. */
export function darkened(piece: Piece, u: number, v: number): Piece {
  const far = away(u, v);
  const share = 1 - (1 - strength) ** veils.filter((from) => far > from).length;
  return share ? { ...piece, shapes: recolour(piece.shapes, (fill) => mix(fill, night, share)) } : piece;
}

/** A line around the town, so many cells outside. */
const around = (cells: number): Point[] =>
  Array.from({ length: 80 }, (_, i) => {
    const turn = (i * Math.PI) / 40;
    const at = (far: number) => [33 + far * Math.cos(turn), 35 + far * Math.sin(turn)] as const;
    let far = 70;
    while (away(...at(far)) > cells) far -= 0.5;
    return spot(...at(far));
  });

export const veil: readonly Piece[] = veils.map((from) => ({
  box: [0, 0, width, height],
  shapes: path(`M0 0H${width}V${height}H0Z${soft(around(from))}`, night, {
    'fill-opacity': strength,
    'fill-rule': 'evenodd',
  }),
}));
