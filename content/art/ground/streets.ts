import { outline, oval, path, shape } from '../draw.ts';
import { type Area, chance, corners, isRoad, type Piece, type Point, piece, roads, spot, straight } from './land.ts';
import { land } from './things.ts';

const range = (from: number, to: number, step = 1) =>
  Array.from({ length: Math.max(0, Math.ceil((to - from) / step)) }, (_, i) => from + i * step);

/** Roads lie a hand lower than the gardens: their far edges are seen as a kerb with a little shade. */
const deep = 7;

const surface = (fill: string, lower: number) =>
  roads.map((area) => path(straight(corners(area, -lower)), fill)).join('');

const clip = shape('clipPath', { id: 'roads' }, roads.map((area) => path(straight(corners(area)), land.road)).join(''));

const all: Point[] = roads.flatMap((area) => corners(area));

const bed = piece(
  all,
  roads.map((area) => path(straight(corners(area)), land.shade, outline(16, land.shade))).join('') +
    roads.map((area) => path(straight(corners(area)), land.roadLight, outline(7, land.roadLight))).join('') +
    clip +
    shape(
      'g',
      { 'clip-path': 'url(#roads)' },
      surface(land.kerb, 0),
      surface(land.roadDark, deep),
      surface(land.road, deep + 6),
    ),
);

/** A street's middle is laid with flat stones, here and there a lighter one. */
function flags([u0, v0, u1, v1]: Area): Piece[] {
  const along = u1 - u0 > v1 - v0;
  const [from, to] = along ? [u0, u1] : [v0, v1];
  const centre = along ? (v0 + v1) / 2 : (u0 + u1) / 2;
  const stone = (start: number, side: number): Piece => {
    const [low, high] = [centre + side * 0.56 - 0.28, centre + side * 0.56 + 0.28];
    const points = corners(along ? [start, low, start + 0.9, high] : [low, start, high, start + 0.9], -4);
    const fill = chance(start, centre + side, 1) > 0.86 ? land.roadLight : land.flag;
    return piece(points, path(straight(points), fill, outline(3, land.road)));
  };
  return range(from + 0.3, to - 1.2, 0.9).flatMap((start) => [
    stone(start, -1),
    stone(start + 0.45, 0),
    stone(start, 1),
  ]);
}

/** Where many feet have gone the earth is lighter. */
const worn: Piece[] = roads.flatMap(([u0, v0, u1, v1]) =>
  range(u0 + 1.5, u1, 3).flatMap((u) =>
    range(v0 + 1.5, v1, 3).map((v) => {
      const [x, y] = spot(u + chance(u, v, 50) - 0.5, v + chance(u, v, 51) - 0.5);
      return piece([[x, y]], oval(x, y, 50 + 22 * chance(u, v, 52), 22 + 8 * chance(u, v, 53), '#bd9e8e'), 80);
    }),
  ),
);

/** Round stones in small groups beside the middle. */
const cobbles: Piece[] = roads.flatMap(([u0, v0, u1, v1]) =>
  range(u0 + 0.4, u1).flatMap((u) =>
    range(v0 + 0.4, v1).flatMap((v) => {
      if (chance(u, v, 2) > 0.1 || !isRoad(u - 0.5, v - 0.5)) return [];
      const [x, y] = spot(u, v);
      const stones = [
        [-16, 0, 8],
        [0, -6, 7],
        [2, 7, 9],
        [18, 1, 7],
      ].map(([dx = 0, dy = 0, r = 0]) => oval(x + dx, y + dy, r, r * 0.55, land.roadDark));
      return [piece([[x, y]], stones.join(''), 32)];
    }),
  ),
);

const puddle = (u: number, v: number, size: number): Piece => {
  const [x, y] = spot(u, v);
  return piece(
    [[x, y]],
    oval(x, y, 34 * size, 13 * size, land.roadDark) +
      oval(x + 20 * size, y + 7 * size, 24 * size, 9 * size, land.roadDark) +
      oval(x, y + 1, 30 * size, 10 * size, land.waterLight) +
      oval(x + 20 * size, y + 8 * size, 20 * size, 6 * size, land.waterLight) +
      path(`M${x - 14 * size} ${y - 2}h${20 * size}`, 'none', outline(3, '#d3ece6')),
    70,
  );
};

/** The main street and the market road, paved in their middle. */
const paved: readonly Area[] = [
  [0, 32, 31, 35],
  [34, 32, 67, 35],
  [31, 9, 34, 32],
  [31, 35, 34, 68],
];

/** The square where they cross, in the middle of the first look at the town: a flower of coloured stones, flat to walk on. */
const crossing = (): Piece => {
  const [x, y] = spot(32.5, 33.5, -4);
  const ring = (r: number, fill: string) => oval(x, y, r * 2, r, fill);
  const stones = (count: number, r: number, size: number, ...fills: string[]) =>
    range(0, count)
      .map((i) => {
        const turn = (2 * Math.PI * (i + 0.5)) / count;
        const fill = fills[i % fills.length] ?? land.flag;
        return oval(x + 2 * r * Math.cos(turn), y + r * Math.sin(turn), 2 * size, size, fill, outline(2, land.kerb));
      })
      .join('');
  return piece(
    [[x, y]],
    ring(62, land.kerb) +
      ring(59, land.roadLight) +
      stones(24, 52, 5, land.stoneLight, land.stone) +
      stones(12, 37, 8.5, land.rose, land.petal) +
      stones(8, 20, 7, land.gold, land.waterLight) +
      ring(9, land.kerb) +
      ring(7.5, land.rose),
    140,
  );
};

export const streets: readonly Piece[] = [
  bed,
  ...worn,
  ...cobbles,
  ...paved.flatMap(flags),
  crossing(),
  puddle(21.2, 40.3, 1),
  puddle(45.5, 17.3, 0.9),
  puddle(51.6, 44.2, 1.1),
  puddle(10.6, 51.7, 0.9),
];
