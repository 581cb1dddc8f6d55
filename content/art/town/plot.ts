import { at, box, color, emoji, line, outline, oval, type Picture, path, picture, shape } from '../draw.ts';
import { recolour, under } from '../recolour.ts';

/** Three by three cells of 120 × 60 pixels, and as much again for what rises from them. */
const side = 360;

export type Level = 1 | 2 | 3;

/** What a building has at each of its levels. */
export const byLevel = <T>(level: Level, ...values: readonly [T, T, T]): T => values[level - 1] as T;

export type Point = readonly [x: number, y: number];

/** A box of floor: its smallest and largest u and v. */
export type Floor = readonly [u0: number, v0: number, u1: number, v1: number];

/** A point over the plot: u runs down to the right, v down to the left, each from 0 to 1, and z upwards in pixels. */
export const over = (u: number, v: number, z = 0): Point => [
  Math.round((side / 2) * (1 + u - v)),
  Math.round((side / 4) * (2 + u + v) - z),
];

export const area = (...points: Point[]) => `M${points.map((point) => point.join(' ')).join('L')}Z`;
export const grown = ([u0, v0, u1, v1]: Floor, by: number): Floor => [u0 - by, v0 - by, u1 + by, v1 + by];
export const between = (a: Point, b: Point, t: number): Point => [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];

export const repeat = (count: number, one: (index: number) => string) =>
  Array.from({ length: count }, (_, i) => one(i)).join('');

export const wood = '#b98650';
export const rim = outline(4);

/** Light from inside, which is as bright as by day. */
export const glow = { window: '#ffdc7a', lantern: '#f2553a' } as const;

/** The strength of shadows. */
export const dim = { 'fill-opacity': 0.23 };

/** How long a part of the floor is, in the pixels that its walls and its ground are drawn with. */
export const long = (part: number) => (part * side) / 2;

/** Shapes on the wall that looks to the left; x runs along the wall, y down from height z. */
export const onLeft = ([u0, , , v1]: Floor, z: number, ...shapes: string[]) =>
  shape('g', { transform: `matrix(1 .5 0 1 ${over(u0, v1, z).join(' ')})` }, ...shapes);

export const onRight = ([, , u1, v1]: Floor, z: number, ...shapes: string[]) =>
  shape('g', { transform: `matrix(1 -.5 0 1 ${over(u1, v1, z).join(' ')})` }, ...shapes);

/** Shapes that lie flat; x runs with u and y with v. */
export const lying = (u: number, v: number, z: number, ...shapes: string[]) =>
  shape('g', { transform: `matrix(1 .5 -1 .5 ${over(u, v, z).join(' ')})` }, ...shapes);

export const flat = ([u0, v0, u1, v1]: Floor, z: number, fill: string, more = rim) =>
  path(area(over(u0, v0, z), over(u1, v0, z), over(u1, v1, z), over(u0, v1, z)), fill, more);

/** The shadow of walls on the ground to their right, no further than the plot reaches. */
function shadow([u0, v0, u1, v1]: Floor, high: number): string {
  const far = Math.min(0.2, high / 400, (1 - u1 + v0) / 2);
  const [left, right] = [over(u1 + far, v1 - far), over(u1 + far, v0 - far)];
  const ground = area(over(u1, v1), left, right, over(u0 + far, v0 - far), over(u0, v0));
  return path(ground, color.dusk, dim);
}

/** The two walls that are seen, the right one in the shade. */
export function walls(floor: Floor, low: number, high: number, fill: string, more = rim): string {
  const [u0, v0, u1, v1] = floor;
  const left = area(over(u0, v1, low), over(u1, v1, low), over(u1, v1, high), over(u0, v1, high));
  const right = area(over(u1, v1, low), over(u1, v0, low), over(u1, v0, high), over(u1, v1, high));
  return (
    (low ? '' : shadow(floor, high)) + path(left, fill, more) + path(right, fill, more) + path(right, color.dusk, dim)
  );
}

export const block = (floor: Floor, low: number, high: number, fill: string, top = fill, more = rim) =>
  walls(floor, low, high, fill, more) + flat(floor, high, top, more);

export function post(u: number, v: number, low: number, high: number, fill = wood, wide = 10): string {
  const [x, y] = over(u, v, high);
  return (
    box(x - wide / 2, y, wide, high - low, 3, fill, rim) +
    box(x + 1, y + 2, wide / 2 - 2, high - low - 4, 1, color.dusk, dim)
  );
}

/** An emoji that stands on a point of the plot. */
export function standing(name: string, size: number, u: number, v: number, z = 0): string {
  const [x, y] = over(u, v, z);
  return at(x - size / 2, y - size * 0.94, emoji(name, size));
}

/** A fence from one point to another, with a post every so often. */
export function fence(from: Point, to: Point, posts: number, fill = '#f0dcb0'): string {
  const [a, b] = [over(...from), over(...to)];
  const rail = (z: number) => `M${a[0]} ${a[1] - z}L${b[0]} ${b[1] - z}`;
  return (
    line(rail(11) + rail(23), 9, color.brown) +
    line(rail(11) + rail(23), 3.5, fill) +
    repeat(posts, (i) => {
      const [x, y] = between(a, b, i / (posts - 1));
      return box(x - 5, y - 32, 10, 33, 4, fill, outline(3));
    })
  );
}

const bright: ReadonlySet<string> = new Set([...Object.values(glow), color.dusk]);

const grounds = {
  sand: ['#dcbf92', '#a5835a'],
  grass: ['#9cbc70', '#5f8555'],
  stone: ['#c6b9a8', '#8d8172'],
  /** Where nobody lights a lamp. */
  gravel: ['#b3a99b', '#81776a'],
  water: ['#7ba0c2', '#7d6a55'],
} as const;

const isLit = (ground: keyof typeof grounds) => ground === 'sand' || ground === 'stone';

/** What falls from windows and lanterns on the ground around a house. */
const lightAround = [132, 106]
  .map((r) => oval(side / 2, (side * 3) / 4, r, r / 2, glow.window, { 'fill-opacity': 0.2 }))
  .join('');

/** The plot with what stands on it. Smaller things have fewer cells; they stand in the plot's front corner. */
export function onPlot(ground: keyof typeof grounds, cells: number, height: number, ...shapes: string[]): Picture {
  const [fill, edge] = grounds[ground];
  // The thick outline rounds the corners.
  const floor: Floor = [1.09 - cells / 3, 1.09 - cells / 3, 0.91, 0.91];
  const place =
    flat(floor, -5, edge, outline(22, edge)) +
    flat(floor, 0, fill, outline(22, fill)) +
    (cells === 3 && isLit(ground) ? lightAround : '');
  const drawn = recolour(place + shapes.join(''), (fill) => (bright.has(fill) ? fill : under('#fff0dc', fill)));
  return picture(cells * 120, height, at(cells * 60 - side / 2, height - side, drawn));
}

export const town = (ground: keyof typeof grounds, ...shapes: string[]) => onPlot(ground, 3, side, ...shapes);
