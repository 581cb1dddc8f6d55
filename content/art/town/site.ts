import { at, box, circle, color, line, type Picture, path } from '../draw.ts';
import { hip, ridgeOf } from './parts.ts';
import {
  area,
  block,
  type Floor,
  long,
  onLeft,
  onRight,
  over,
  post,
  repeat,
  rim,
  standing,
  town,
  walls,
} from './plot.ts';

const house: Floor = [0.24, 0.24, 0.78, 0.78];
const frame: Floor = [0.12, 0.12, 0.9, 0.9];
const pole = '#d9a868';

const bricks = (wide: number, high: number) =>
  line(
    repeat(
      Math.floor(high / 14),
      (i) => `M0 ${high - i * 14}H${wide}${repeat(3, (j) => `M${12 + j * 34 + (i % 2) * 16} ${high - i * 14}v-14`)}`,
    ),
    2.5,
    '#b9785a',
  );

/** Half a house behind its scaffold. */
export function scaffold(): Picture {
  const [u0, v0, u1, v1] = frame;
  const decks = (z: number) =>
    block([u0, v1 - 0.1, u1, v1], z, z + 8, pole) + block([u1 - 0.1, v0, u1, v1 - 0.1], z, z + 8, pole);
  const top = area(over(u0, v1, 134), over(u1, v1, 134), over(u1, v0, 134), over(u0, v0, 134));
  const ladder = `M0 0L-14 96M24 12L10 108${repeat(6, (i) => `M${-2 - i * 2.3} ${12 + i * 15}l24 12`)}`;
  const [x, y] = over(0.44, 0.92, 98);
  return town(
    'sand',
    post(u0, v0, 0, 150, pole) + post(0.5, v0, 0, 150, pole) + post(u0, 0.5, 0, 150, pole),
    walls(house, 0, 84, '#e6ad8c'),
    onLeft(house, 84, bricks(long(0.54), 84)),
    onRight(house, 84, bricks(long(0.54), 84), box(34, 24, 30, 34, 3, '#6b4a3a', rim)),
    block([0.3, 0.3, 0.72, 0.72], 84, 84, '#6b4a3a'),
    decks(92),
    [
      [u0, v1],
      [0.5, v1],
      [u1, v0],
      [u1, 0.5],
      [u1, v1],
    ]
      .map(([u = 0, v = 0]) => post(u, v, 0, 146, pole))
      .join(''),
    line(top, 11, color.brown) + line(top, 4, pole),
    at(x, y, line(ladder, 9, color.brown) + line(ladder, 3.5, color.goldLight)),
    standing('brick', 46, 0.86, 0.98) + standing('bucket', 36, 0.66, 0.92, 100),
  );
}

/** The finished house under a cloth, tied with a ribbon. */
export function wrapped(): Picture {
  const wide = long(0.54);
  const band = box(wide / 2 - 9, 0, 18, 96, 0, '#e0604a', rim);
  const [x, y] = over(0.5, 0.5, 164);
  const bow = (turn: 1 | -1) =>
    path(`M${x} ${y}q${turn * 20} -40 ${turn * 52} -22q${turn * 6} 30 ${turn * -52} 22Z`, '#e0604a', rim);
  return town(
    'sand',
    walls(house, 0, 96, color.cream),
    onLeft(house, 96, line('M20 20v60M42 14v50M74 18v62', 3, '#d9c79a'), band),
    onRight(house, 96, line('M18 20v60M70 14v60', 3, '#d9c79a'), band),
    hip(house, ridgeOf(house), 96, 66, '#f7ecc4', 12),
    bow(1) + bow(-1) + circle(x, y, 11, '#e0604a', rim),
  );
}
