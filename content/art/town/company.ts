import { at, box, circle, color, line, outline, oval, type Picture, path } from '../draw.ts';
import { door, glass, hip, lamp, middleOf, sign } from './parts.ts';
import {
  block,
  byLevel,
  type Floor,
  glow,
  grown,
  type Level,
  long,
  lying,
  onLeft,
  onRight,
  over,
  post,
  repeat,
  rim,
  standing,
  town,
  walls,
  wood,
} from './plot.ts';

const red = '#c9483a';

/** A low rail between posts, along the wall side that x runs on. */
const rail = (wide: number) =>
  line(`M0 -20H${wide}M0 -4H${wide}`, 8, color.brown) +
  line(`M0 -20H${wide}M0 -4H${wide}`, 3, '#e8a08f') +
  repeat(6, (i) => line(`M${(i * wide) / 5} -20V0`, 5, color.brown));

function board(u: number, v: number, z: number): string {
  const cells = repeat(8, (i) =>
    box((i % 4) * 14 + (i > 3 ? 7 : 0) - 28 + 0, (i > 3 ? 7 : 0) + (i % 2) * 14 - 14, 7, 7, 0, color.brown),
  );
  return (
    block([u - 0.13, v - 0.13, u + 0.13, v + 0.13], z, z + 30, wood, '#f3e0b0') +
    lying(u, v, z + 30, cells) +
    [
      [-0.07, 0.02],
      [0.05, -0.06],
      [0.05, 0.07],
      [-0.02, 0.08],
    ]
      .map(([a = 0, b = 0], i) => {
        const [x, y] = over(u + a, v + b, z + 30);
        return oval(x, y - 4, 8, 6, i % 2 ? '#f7f3e4' : '#4a3a2c', outline(3));
      })
      .join('')
  );
}

const stool = (u: number, v: number, z: number) => {
  const [x, y] = over(u, v, z);
  return (
    path(`M${x - 13} ${y - 20}V${y - 2}q13 9 26 0V${y - 20}Z`, '#8fa3ad', rim) + oval(x, y - 20, 13, 7, '#c4d2d8', rim)
  );
};

/** A golden pawn for the top of the roof. */
const pawn =
  path('M-18 0Q-6 -10 -7 -24H7Q6 -10 18 0Z', color.gold, rim) +
  box(-13, -29, 26, 8, 4, color.gold, rim) +
  circle(0, -40, 13, color.gold, rim) +
  circle(-4, -44, 3.5, color.white);

/** A roof on four pillars, no walls, and a game that never ends. */
export function pavilion(level: Level): Picture {
  const by = byLevel(level, 0.24, 0.19, 0.15);
  const floor: Floor = [by, by, 1 - by, 1 - by];
  const [u0, v0, u1, v1] = floor;
  const low = 4 + level * 8;
  const high = low + 96 - level * 6;
  const upper = grown(floor, -0.22);
  const rails = level > 1 ? flatRails(floor, low) : '';
  const rise = 70 + level * 8;
  const top = level < 3 ? high + rise : high + 112;
  const [x, y] = over(0.5, 0.5, top);
  return town(
    'grass',
    repeat(level, (i) => block(grown(floor, 0.08 - i * 0.03), i * 8, i * 8 + 12, '#d9cfb8')),
    post(u0, v0, low, high, red, 12) + rails,
    stool(0.56, 0.3, low) +
      board(0.34, 0.62, low) +
      (level > 1 ? board(0.66, 0.32, low) : stool(0.7, 0.36, low)) +
      stool(0.6, 0.66, low),
    post(u1, v0, low, high, red, 12) + post(u0, v1, low, high, red, 12) + post(u1, v1, low, high, red, 13),
    level < 3
      ? hip(floor, middleOf(floor), high, rise, color.jade, 24)
      : hip(floor, upper, high, 36, color.jade, 24) +
          block(upper, high + 36, high + 66, '#f3e6c0') +
          hip(upper, middleOf(upper), high + 56, 56, color.jade, 18),
    at(x, y + 4, pawn, 0.9),
    level > 1 ? lamp(over(u0 - 0.06, v1 + 0.06, high + 16)) + lamp(over(u1 + 0.06, v0 - 0.06, high + 16)) : '',
    level > 2 ? standing('pine-decoration', 50, 0.1, 0.97) + standing('potted-plant', 44, 0.97, 0.12) : '',
  );
}

const flatRails = ([u0, v0, u1, v1]: Floor, low: number) =>
  onLeft([u0, v0, u1, v0], low, rail(long(u1 - u0))) + onRight([u0, v0, u0, v1], low, rail(long(v1 - v0)));

/** A storey with open sides: people sit behind its rail, in warm light. */
function gallery(floor: Floor, low: number, high: number): string {
  const [u0, v0, u1, v1] = floor;
  const wide = long(u1 - u0);
  return (
    walls(floor, low, high, glow.window) +
    onLeft(floor, low, rail(wide)) +
    onRight(floor, low, rail(long(v1 - v0))) +
    [
      [u0, v1],
      [u1, v0],
      [(u0 + u1) / 2, v1],
      [u1, (v0 + v1) / 2],
      [u1, v1],
    ]
      .map(([u = 0, v = 0]) => post(u, v, low, high, red, 8))
      .join('')
  );
}

/** A tower of tea rooms, a storey more with each picture, with its pot on top. */
export function teahouse(level: Level): Picture {
  const floor: Floor = [0.16, 0.16, 0.84, 0.84];
  const wide = long(0.68);
  const tiles = '#5f7f9c';
  const storeys = repeat(level - 1, (i) => {
    const upper = grown(floor, -0.1 * (i + 1));
    const low = 86 + i * 66;
    return (
      gallery(upper, low, low + 44) +
      hip(upper, i === level - 2 ? middleOf(upper) : grown(upper, -0.1), low + 44, i === level - 2 ? 40 : 22, tiles, 16)
    );
  });
  const top = byLevel(level, 128, 172, 236);
  return town(
    'sand',
    walls(floor, 0, 64, '#f6e2b8'),
    onLeft(floor, 64, door(wide / 2 - 20, 12, 52, 40, '#b5533c'), glass(8, 20, 22), glass(wide - 30, 20, 22)),
    onRight(floor, 64, glass(12, 18, 26), glass(48, 18, 26), glass(84, 18, 26)),
    hip(floor, level > 1 ? grown(floor, -0.1) : middleOf(floor), 64, level > 1 ? 22 : 66, tiles, 18),
    storeys,
    standing('teapot', 66, 0.5, 0.5, top - 20),
    sign(over(0.5, 0.93, 84), 'folding-hand-fan', 46),
    lamp(over(0.08, 0.93, 74)) + lamp(over(0.93, 0.08, 74)),
  );
}
