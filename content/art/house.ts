import { at, box, circle, color, emoji, line, outline, type Picture, path, picture, shape } from './draw.ts';

/** What tells one house from another. */
export interface Style {
  readonly roof: string;
  readonly wall: string;
  /** The emoji on its sign. */
  readonly sign: string;
  /** Things that stand before the house, from its second level on. */
  readonly goods?: readonly string[];
}

/** Three by three tiles of 120 × 60 pixels; smaller and larger plots scale the picture. */
const side = 360;

type Point = readonly [x: number, y: number];

/** A point over the plot: u runs down to the right, v down to the left, each from 0 to 1, and z upwards in pixels. */
const over = (u: number, v: number, z = 0): Point => [
  Math.round((side / 2) * (1 + u - v)),
  Math.round((side / 4) * (2 + u + v) - z),
];

const area = (...points: Point[]) => `M${points.map((point) => point.join(' ')).join('L')}Z`;

/** A box of floor: its smallest and largest u and v. */
type Floor = readonly [u0: number, v0: number, u1: number, v1: number];

const grown = ([u0, v0, u1, v1]: Floor, by: number): Floor => [u0 - by, v0 - by, u1 + by, v1 + by];

/** How far a roof reaches beyond its walls. */
const eaves = 0.07;

const rim = outline(4);
const dim = { 'fill-opacity': 0.16 };

/** Shapes on the wall that looks to the left; x runs along the wall, y down from height z. */
const onLeft = ([u0, , , v1]: Floor, z: number, ...shapes: string[]) =>
  shape('g', { transform: `matrix(1 .5 0 1 ${over(u0, v1, z).join(' ')})` }, ...shapes);

const onRight = ([, , u1, v1]: Floor, z: number, ...shapes: string[]) =>
  shape('g', { transform: `matrix(1 -.5 0 1 ${over(u1, v1, z).join(' ')})` }, ...shapes);

/** The two walls that are seen, the right one in the shade. */
function walls(floor: Floor, low: number, high: number, fill: string): string {
  const [u0, v0, u1, v1] = floor;
  const left = area(over(u0, v1, low), over(u1, v1, low), over(u1, v1, high), over(u0, v1, high));
  const right = area(over(u1, v1, low), over(u1, v0, low), over(u1, v0, high), over(u1, v1, high));
  return path(left, fill, rim) + path(right, fill, rim) + path(right, color.brownDark, dim);
}

const between = (a: Point, b: Point, t: number): Point => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];

/** One side of a roof: its lower edge hangs a little between the corners `from` and `to`. */
function slope(from: Point, to: Point, end: Point, start: Point, fill: string, ...shade: string[]): string {
  const low: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 + 14];
  const plane = `M${from.join(' ')}Q${low.join(' ')} ${to.join(' ')}L${end.join(' ')}L${start.join(' ')}Z`;
  const tile = (t: number) => {
    const edge = between(between(from, low, t), between(low, to, t), t);
    return `M${edge.join(' ')}L${between(start, end, t).join(' ')}`;
  };
  const tiles = [1, 2, 3, 4, 5, 6, 7].map((i) => tile(i / 8)).join('');
  return (
    path(plane, fill, outline(5)) +
    shade.map((one) => path(plane, one, dim)).join('') +
    path(tiles, 'none', { ...outline(3, color.brownDark), 'stroke-opacity': 0.22 })
  );
}

/** A tiled roof that rises from its wide eaves to a smaller floor, or to a ridge. */
function roof(floor: Floor, [a0, b0, a1, b1]: Floor, z: number, rise: number, fill: string): string {
  const [u0, v0, u1, v1] = grown(floor, eaves);
  const [low, high] = [z + 8, z + rise];
  const front = over(u1, v1, low);
  const [top, end] = [over(a1, b1, high), over(a0, b1, high)];
  const ridge = `M${front.join(' ')}L${top.join(' ')}L${end.join(' ')}`;
  return (
    slope(over(u0, v1, low), front, top, end, fill) +
    slope(front, over(u1, v0, low), over(a1, b0, high), top, fill, color.brownDark) +
    line(ridge, 11, color.brown) +
    line(ridge, 4, color.goldLight)
  );
}

const glass = (x: number, y: number, size = 28) =>
  box(x, y, size, size + 4, 7, '#ffe6a3', outline(4)) +
  line(`M${x + size / 2} ${y}v${size + 4}M${x} ${y + size / 2 + 2}h${size}`, 3, color.brown);

const door = (x: number, y: number, high: number) =>
  path(
    `M${x} ${y + high}V${y + 14}Q${x} ${y} ${x + 17} ${y}Q${x + 34} ${y} ${x + 34} ${y + 14}V${y + high}Z`,
    color.brownLight,
    rim,
  ) + circle(x + 26, y + high * 0.6, 3.5, color.goldLight);

/** A striped cloth over the door. */
const awning = (x: number, y: number, wide: number, fill: string) =>
  [0, 1, 2, 3, 4, 5]
    .map((i) => {
      const [left, part] = [x + (i * wide) / 6, wide / 6];
      const cloth = `M${left} ${y}h${part}v22a${part / 2} 9 0 0 1 ${-part} 0z`;
      return path(cloth, i % 2 ? color.cream : fill, outline(3));
    })
    .join('');

const lamp = ([x, y]: Point) =>
  line(`M${x} ${y}v8`, 3, color.brown) +
  box(x - 10, y + 8, 20, 22, 9, '#e8583f', outline(3)) +
  line(`M${x} ${y + 32}v7`, 3, color.gold);

const signAt = ([x, y]: Point, name: string, size: number) =>
  box(x - size / 2, y - size, size, size, size * 0.28, color.cream, outline(5)) +
  at(x - size * 0.39, y - size * 0.89, emoji(name, size * 0.78));

const plot = (fill: string, edge: string) =>
  path(
    area(over(0.03, 0.97, -4), over(0.97, 0.97, -4), over(0.97, 0.03, -4), over(0.97, 0.97, 4)),
    edge,
    outline(6, edge),
  ) + path(area(over(0.03, 0.03), over(0.97, 0.03), over(0.97, 0.97, 4), over(0.03, 0.97)), fill, outline(6, fill));

/** The ridge of a roof over a floor. */
const ridgeOf = ([u0, v0, u1, v1]: Floor): Floor => [u0 + 0.16, (v0 + v1) / 2, u1 - 0.16, (v0 + v1) / 2];

const widthOf = ([u0, , u1]: Floor) => ((u1 - u0) * side) / 2;

function groundFloor(floor: Floor, high: number, fill: string): string {
  const wide = widthOf(floor);
  return (
    walls(floor, 0, high, fill) +
    onLeft(floor, high, door(wide / 2 - 17, high - 54, 54), glass(8, 28, 19), glass(wide - 27, 28, 19)) +
    onRight(floor, high, glass(wide * 0.2, 26), glass(wide * 0.58, 26))
  );
}

/** A low roof around a second, smaller floor with a roof of its own. */
function upperFloor(floor: Floor, high: number, { roof: tiles, wall }: Style): string {
  const upper = grown(floor, -0.13);
  const [low, top] = [high + 30, high + 80];
  const wide = widthOf(upper);
  return (
    roof(floor, upper, high, 34, tiles) +
    walls(upper, low, top, wall) +
    onLeft(upper, top, glass(10, 12, 22), glass(wide - 32, 12, 22)) +
    onRight(upper, top, glass(wide * 0.2, 12, 22), glass(wide * 0.6, 12, 22)) +
    roof(upper, ridgeOf(upper), top, 66, tiles)
  );
}

/** One of the town's houses. It grows with its level: first a hut, then a shop with an awning, then a house of two floors. */
export function house(style: Style, level: 1 | 2 | 3): Picture {
  const floor: Floor = level === 1 ? [0.2, 0.2, 0.8, 0.8] : [0.14, 0.14, 0.84, 0.84];
  const high = 70 + level * 6;
  const [u0, v0, u1, v1] = grown(floor, eaves);
  const sign = signAt(over((u0 + u1) / 2, v1, high + 34), style.sign, 50 + level * 4);
  const parts = [plot('#ecdcae', '#cdb47c'), groundFloor(floor, high, style.wall)];
  if (level === 1) return picture(side, side, ...parts, roof(floor, ridgeOf(floor), high, 84, style.roof), sign);
  return picture(
    side,
    side,
    ...parts,
    onLeft(floor, high, awning(widthOf(floor) / 2 - 30, high - 70, 60, style.roof)),
    level === 2 ? roof(floor, ridgeOf(floor), high, 84, style.roof) : upperFloor(floor, high, style),
    sign,
    lamp(over(u0 + 0.05, v1, high + 6)),
    lamp(over(u1, v0 + 0.05, high + 6)),
    ...(style.goods ?? []).map((name, i) => at(...spot(i), emoji(name, 42))),
  );
}

/** Places before the walls, left and right of the corner in front. */
const spot = (i: number): Point => {
  const [x, y] = i % 2 ? over(0.97, 0.62 - i * 0.1) : over(0.3 + i * 0.1, 0.97);
  return [x - 26, y - 40];
};
