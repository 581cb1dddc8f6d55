import { circle } from '../draw.ts';
import { horizon } from './horizon.ts';
import { type Area, chance, isPlot, isRoad, type Piece, piece, roads, spot } from './land.ts';
import { placed, pool, things } from './things.ts';

/** Places along both sides of a road, where it has a kerb. */
function beside([u0, v0, u1, v1]: Area): (readonly [u: number, v: number])[] {
  const along = u1 - u0 > v1 - v0;
  const [from, to] = along ? [u0, u1] : [v0, v1];
  const [near, far] = along ? [v0, v1] : [u0, u1];
  const found: (readonly [number, number])[] = [];
  for (let at = from + 2.5, i = 0; at < to; at += 3, i++) {
    const [side, out] = i % 2 ? [near + 0.55, near - 0.5] : [far - 0.45, far + 0.5];
    if (along ? !isRoad(at, out) : !isRoad(out, at)) found.push(along ? [at, side] : [side, at]);
  }
  return found;
}

const places = roads.flatMap(beside).map(([u, v]) => spot(u, v));

/** Lanterns along the roads, and their light on the ground. */
export const lanterns: readonly Piece[] = [
  ...places.map(([x, y]) => piece([[x, y]], pool(x, y), 132)),
  ...places.map(([x, y]) => piece([[x, y]], placed(things.lantern, x, y), 30)),
];

/** Over the meadow, which is too dark for flowers. */
export const fireflies: Piece[] = [];
for (let v = -28; v < 88; v += 3) {
  for (let u = -26; u < 88; u += 3) {
    const [x, y] = [u + 3 * chance(u, v, 70), v + 3 * chance(u, v, 71)];
    const [left, top] = spot(x, y);
    if (chance(u, v, 72) > 0.35 || top < horizon + 60 || isPlot(x, y) || isRoad(x, y)) continue;
    const light = circle(left, top, 11, '#ffe38f', { 'fill-opacity': 0.28 }) + circle(left, top, 4, '#fff0b4');
    fireflies.push(piece([[left, top]], light, 12));
  }
}
