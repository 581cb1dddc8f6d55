import { outline, path } from '../draw.ts';
import { fields } from './fields.ts';
import { green, shadows, tracks } from './green.ts';
import { hills } from './horizon.ts';
import {
  chance,
  height,
  isPlot,
  type Piece,
  type Point,
  patch,
  piece,
  plots,
  soft,
  spot,
  straight,
  width,
} from './land.ts';
import { fireflies, lanterns } from './lights.ts';
import { veil } from './night.ts';
import { crossings, water } from './river.ts';
import { streets } from './streets.ts';
import { land, placed, things } from './things.ts';

const frame: Point[] = [
  [0, 0],
  [width, height],
];

const meadow = piece(frame, path(`M0 0H${width}V${height}H0Z`, land.meadow));

/** A soft stain of another green, twice as wide as high. */
function stain(u: number, v: number, size: number, fill: string): Piece {
  const [x, y] = spot(u, v);
  const points = Array.from({ length: 8 }, (_, i): Point => {
    const far = size * (0.75 + 0.5 * chance(u + i, v, 4));
    const turn = (i * Math.PI) / 4;
    return [Math.round(x + 120 * far * Math.cos(turn)), Math.round(y + 60 * far * Math.sin(turn))];
  });
  return piece(points, path(soft(points), fill));
}

/** Each plot is a lawn of its own, so that one sees what the next step into the land will bring. */
const lawns = plots.flatMap(([u0, v0, u1, v1]) => {
  const marks: Piece[] = [];
  for (let v = v0 + 2; v < v1; v += 4) {
    for (let u = u0 + 2; u < u1; u += 5) {
      if (chance(u, v, 20) < 0.5) {
        const [x, y] = [u - 0.8 + 2.4 * chance(u, v, 21), v - 0.6 + 1.4 * chance(u, v, 22)];
        marks.push(stain(x, y, 0.5 + 0.5 * chance(u, v, 23), land.lawnLight));
      }
      for (const [thing, salt] of [
        [things.tuft, 30],
        [things.tuft, 33],
        [things.daisies, 36],
      ] as const) {
        const [x, y] = spot(u - 1.4 + 3.6 * chance(u, v, salt), v - 1.4 + 3 * chance(u, v, salt + 1));
        if (chance(u, v, salt + 2) < 0.7) marks.push(piece([[x, y]], placed(thing, x, y), 20));
      }
    }
  }
  return [patch([u0 + 0.07, v0 + 0.07, u1 - 0.07, v1 - 0.07], land.lawn), ...marks];
});

/** Light and flowers on the open meadow. */
const wild: Piece[] = [];
for (let v = -28; v < 88; v += 4) {
  for (let u = -26; u < 88; u += 4) {
    const [x, y] = [u + 3 * chance(u, v, 40), v + 3 * chance(u, v, 41)];
    if (isPlot(x, y)) continue;
    const [left, top] = spot(x, y);
    if (chance(u, v, 42) < 0.45) wild.push(stain(x, y, 0.9 + chance(u, v, 43), land.meadowLight));
    wild.push(
      piece([[left, top]], placed(chance(u, v, 44) < 0.4 ? things.daisies : things.tuft, left + 40, top - 14), 70),
    );
  }
}

const ways = tracks.map(([u0, v0, u1, v1]) => {
  const along = u1 - u0 > v1 - v0;
  const ends = along
    ? [spot(u0, (v0 + v1) / 2), spot(u1, (v0 + v1) / 2)]
    : [spot((u0 + u1) / 2, v0), spot((u0 + u1) / 2, v1)];
  const way = (wide: number, fill: string) => path(straight(ends, ''), 'none', outline(wide, fill));
  return piece(ends, way(88, land.shade) + way(76, land.earth) + way(60, land.road), 60);
});

/** What lies under the houses and people of the town, from the ground up. Shadows that overlap are no darker. */
export const town: readonly (readonly [pieces: readonly Piece[], strength: number])[] = [
  [[meadow, ...wild, ...ways, ...water, ...fields, ...veil, ...lawns, ...streets], 1],
  [shadows, 0.3],
  [[...hills, ...lanterns, ...crossings, ...green, ...fireflies], 1],
];
