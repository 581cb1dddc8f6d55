import { at, box, circle, color, emoji, line, outline, oval, path, shape } from '../draw.ts';
import {
  area,
  between,
  block,
  dim,
  type Floor,
  flat,
  glow,
  grown,
  over,
  type Point,
  repeat,
  rim,
  wood,
} from './plot.ts';

/** How far a roof reaches beyond its walls. */
const eaves = 0.07;

/** One side of a roof: its lower edge hangs a little between the corners `from` and `to`. */
function slope(from: Point, to: Point, end: Point, start: Point, fill: string, hang: number, shaded = false): string {
  const low: Point = [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 + hang];
  const plane = `M${from.join(' ')}Q${low.join(' ')} ${to.join(' ')}L${end.join(' ')}L${start.join(' ')}Z`;
  const tiles = [1, 2, 3, 4, 5, 6, 7].map((i) => {
    const edge = between(between(from, low, i / 8), between(low, to, i / 8), i / 8);
    return `M${edge.join(' ')}L${between(start, end, i / 8).join(' ')}`;
  });
  return (
    path(plane, fill, rim) +
    (shaded ? path(plane, color.dusk, dim) : '') +
    path(tiles.join(''), 'none', { ...outline(3, color.brownDark), 'stroke-opacity': 0.2 })
  );
}

const ridge = (d: string) => line(d, 11, color.brown) + line(d, 4, color.goldLight);

/** A tiled roof that rises from its wide eaves to a smaller floor, a ridge or a point. */
export function hip(floor: Floor, [a0, b0, a1, b1]: Floor, z: number, rise: number, fill: string, hang = 14): string {
  const [u0, v0, u1, v1] = grown(floor, eaves);
  const [low, high] = [z + hang - 6, z + rise];
  const front = over(u1, v1, low);
  const [top, end] = [over(a1, b1, high), over(a0, b1, high)];
  const behind = area(over(u0, v1, low), over(u0, v0, low), over(u1, v0, low), over(a1, b0, high), top, end);
  return (
    path(behind, fill, rim) +
    path(behind, color.brownDark, { 'fill-opacity': 0.3 }) +
    flat([a0, b0, a1, b1], high, fill) +
    slope(over(u0, v1, low), front, top, end, fill, hang) +
    slope(front, over(u1, v0, low), over(a1, b0, high), top, fill, hang, true) +
    ridge(`M${front.join(' ')}L${top.join(' ')}L${end.join(' ')}`)
  );
}

/** The ridge over a floor, and its middle. */
export const ridgeOf = ([u0, v0, u1, v1]: Floor): Floor => [u0 + 0.16, (v0 + v1) / 2, u1 - 0.16, (v0 + v1) / 2];
export const middleOf = ([u0, v0, u1, v1]: Floor): Floor => [
  (u0 + u1) / 2,
  (v0 + v1) / 2,
  (u0 + u1) / 2,
  (v0 + v1) / 2,
];

/** A straight roof over two walls; its open end looks to the right, or to the left. */
export function gable(floor: Floor, z: number, rise: number, fill: string, wall: string, end = 'right'): string {
  const turned = end === 'left';
  const [u0, v0, u1, v1] = floor;
  const [a0, b0, a1, b1] = turned ? [v0, u0, v1, u1] : floor;
  const p = (a: number, b: number, h: number) => (turned ? over(b, a, h) : over(a, b, h));
  const middle = (b0 + b1) / 2;
  const reach = eaves / 2;
  const low = z - (rise * reach * 2) / (b1 - b0);
  const [far, near, top] = [a0 - reach, a1 + reach, z + rise];
  const face = area(p(a1, b0, z), p(a1, b1, z), p(a1, middle, top));
  const back = area(p(far, b0 - reach, low), p(near, b0 - reach, low), p(near, middle, top), p(far, middle, top));
  const board = [p(near, b0 - reach, low), p(near, middle, top), p(near, b1 + reach, low)];
  const sides = [p(far, b1 + reach, low), p(near, b1 + reach, low), p(near, middle, top), p(far, middle, top)] as const;
  return (
    path(back, fill, rim) +
    path(back, color.brownDark, { 'fill-opacity': 0.35 }) +
    path(face, wall, rim) +
    (turned ? '' : path(face, color.dusk, dim)) +
    (u1 > u0 && v1 > v0 ? slope(...sides, fill, 0, turned) : '') +
    ridge(`M${board.map((point) => point.join(' ')).join('L')}M${sides[2].join(' ')}L${sides[3].join(' ')}`)
  );
}

export const glass = (x: number, y: number, wide = 28, high = wide + 4) =>
  box(x - 7, y - 7, wide + 14, high + 14, 13, glow.window, { 'fill-opacity': 0.3 }) +
  box(x, y, wide, high, 7, glow.window, rim) +
  line(`M${x + wide / 2} ${y}v${high}M${x} ${y + high / 2}h${wide}`, 3, color.brown);

export const door = (x: number, y: number, high: number, wide = 34, fill: string = color.brownLight) =>
  path(`M${x} ${y + high}h${wide}l12 20h${-wide - 24}Z`, glow.window, { 'fill-opacity': 0.5 }) +
  path(
    `M${x} ${y + high}V${y + 14}Q${x} ${y} ${x + wide / 2} ${y}Q${x + wide} ${y} ${x + wide} ${y + 14}V${y + high}Z`,
    fill,
    rim,
  ) +
  circle(x + wide - 8, y + high * 0.6, 3.5, color.goldLight);

/** A striped cloth that hangs from a wall. */
export const awning = (x: number, y: number, wide: number, fill: string, parts = 6, deep = 22) =>
  repeat(parts, (i) => {
    const part = wide / parts;
    const cloth = `M${x + i * part} ${y}h${part}v${deep}a${part / 2} 9 0 0 1 ${-part} 0z`;
    return path(cloth, i % 2 ? color.cream : fill, outline(3));
  });

export const lamp = ([x, y]: Point, fill: string = glow.lantern) =>
  circle(x, y + 19, 25, glow.window, { 'fill-opacity': 0.25 }) +
  circle(x, y + 19, 17, glow.window, { 'fill-opacity': 0.4 }) +
  line(`M${x} ${y}v8`, 3, color.brown) +
  box(x - 10, y + 8, 20, 22, 9, fill, outline(3)) +
  line(`M${x} ${y + 32}v7`, 3, color.gold);

export const sign = ([x, y]: Point, name: string, size: number) =>
  box(x - size / 2, y - size, size, size, size * 0.28, color.cream, rim) +
  at(x - size * 0.39, y - size * 0.89, emoji(name, size * 0.78));

export const smoke = (x: number, y: number, size = 1) =>
  shape(
    'g',
    { opacity: 0.92 },
    circle(x + 15 * size, y - 35 * size, 13 * size, color.white, outline(3, '#cfc4b0')),
    circle(x + 5 * size, y - 18 * size, 10 * size, color.white, outline(3, '#cfc4b0')),
    circle(x, y - 6 * size, 6.5 * size, color.white, outline(3, '#cfc4b0')),
  );

export function chimney(u: number, v: number, low: number, high: number, half = 0.045): string {
  const floor: Floor = [u - half, v - half, u + half, v + half];
  const [x, y] = over(u, v, high + 8);
  return (
    block(floor, low, high, '#c9795c') + block(grown(floor, 0.015), high, high + 8, '#dfa283', '#6b4a3a') + smoke(x, y)
  );
}

/** A round thing seen from above: a wall of the given radius with its top. */
export function drum(u: number, v: number, r: number, low: number, high: number, fill: string, top = fill): string {
  const [x, y] = over(u, v);
  const [rx, ry] = [Math.round(r * 254), Math.round(r * 127)];
  const wall = `M${x - rx} ${y - high}V${y - low}A${rx} ${ry} 0 0 0 ${x + rx} ${y - low}V${y - high}Z`;
  const shade = `M${x + rx * 0.25} ${y - high}V${y - low + ry * 0.97}A${rx} ${ry} 0 0 0 ${x + rx} ${y - low}V${y - high}Z`;
  const shadow = low ? '' : oval(x + rx / 4, y, rx, ry, color.dusk, dim);
  return shadow + path(wall, fill, rim) + path(shade, color.dusk, dim) + oval(x, y - high, rx, ry, top, rim);
}

/** A sunshade on its pole. */
export function parasol(u: number, v: number, high: number, r: number, fill: string): string {
  const [x, y] = over(u, v);
  const top = y - high;
  const edge = (i: number) => x - r + (i * r) / 2.5;
  const cloth = repeat(5, (i) => {
    const [a, b] = [edge(i), edge(i + 1)];
    const [da, db] = [Math.sin((i / 5) * Math.PI) * 12, Math.sin(((i + 1) / 5) * Math.PI) * 12];
    const way = `M${x} ${top}Q${(a + x) / 2 - (x - a) * 0.22} ${top + 8} ${a} ${top + r * 0.55 + da}`;
    return path(
      `${way}Q${(a + b) / 2} ${top + r * 0.55 + (da + db) / 2 + 9} ${b} ${top + r * 0.55 + db}Q${(b + x) / 2 + (b - x) * 0.22} ${top + 8} ${x} ${top}Z`,
      i % 2 ? color.cream : fill,
      rim,
    );
  });
  return box(x - 4, top, 8, high, 3, wood, rim) + cloth + circle(x, top - 3, 6, color.gold, outline(3));
}

const petals = ['#f59bb0', '#fff8e8', '#f5b83d', '#c9a0dc', '#f08a73'];

/** A flower on its stalk; each number has its colour. */
export const flower = (x: number, y: number, number: number) =>
  at(
    x,
    y,
    line('M0 0v-14', 4, '#5fa04e') +
      repeat(5, (i) => {
        const turn = (i * Math.PI) / 2.5;
        return circle(7.5 * Math.sin(turn), -18 - 7.5 * Math.cos(turn), 6.5, petals[number % 5] ?? '', outline(3));
      }) +
      circle(0, -18, 5, color.goldLight),
  );

/** A round tree in blossom. */
export const tree = ([x, y]: Point, size: number, leaves: string, blossom: string) =>
  at(
    x,
    y,
    line('M0 0V-44', 13, color.brown) +
      line('M0 0V-44', 5, color.brownLight) +
      path(
        'M-40 -44C-60 -62 -44 -84 -30 -84C-26 -114 26 -114 30 -84C46 -84 60 -62 40 -44Q20 -34 0 -42Q-20 -34 -40 -44Z',
        leaves,
        rim,
      ) +
      repeat(11, (i) => {
        const far = Math.sqrt((i + 0.5) / 11);
        return circle(Math.cos(i * 2.4) * far * 40, -68 + Math.sin(i * 2.4) * far * 25, 4.5, blossom, outline(2));
      }),
    size,
  );
