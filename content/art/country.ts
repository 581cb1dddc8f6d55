import { at, emoji, outline, oval, type Picture, type Pictures, path, picture } from './draw.ts';
import { chance, type Point, soft } from './ground/land.ts';
import { land, placed, pool, type Thing, things } from './ground/things.ts';

/** The country around the town, one picture in tiles that overlap by a pixel. One road leads past all its places. */
const width = 1440;
const height = 3120;
const step = 499;
const columns = 3;
const rows = 7;

/** Where something may happen, as the table "EventPos" has it. */
const places = Array.from({ length: 14 }, (_, row) =>
  [0, 1, 2].map((column): Point => [200 + 90 * (row % 2) + 480 * column, 220 + 205 * row + 40 * column]),
);

/** To and fro, row by row. */
const stops = places.flatMap((row, i) => (i % 2 ? [...row].reverse() : row));

const between = ([x0, y0]: Point, [x1, y1]: Point, t: number): Point => [x0 + (x1 - x0) * t, y0 + (y1 - y0) * t];

/** A soft line through all stops, from one edge of the picture to another. */
const road = [...stops, [-60, height - 60] as Point].reduce((way, to, i, all) => {
  const [before, from, after] = [all[i - 2], all[i - 1], all[i + 1] ?? to];
  if (!from) return `M-40 150L${to.join(' ')}`;
  const [ax, ay] = between(from, [from[0] + to[0] - (before ?? from)[0], from[1] + to[1] - (before ?? from)[1]], 1 / 6);
  const [bx, by] = between(to, [to[0] + from[0] - after[0], to[1] + from[1] - after[1]], 1 / 6);
  return `${way}C${ax} ${ay} ${bx} ${by} ${to.join(' ')}`;
}, '');

const isNearRoad = (x: number, y: number, rim: number): boolean =>
  stops.some((stop, i) =>
    [0, 0.25, 0.5, 0.75].some((t) => {
      const [a, b] = between(stop, stops[i + 1] ?? stop, t);
      return Math.hypot(a - x, (b - y) * 1.3) < rim;
    }),
  );

/** The sign of a place and the time above it hide nothing that stands there. */
const isUnderSign = (x: number, y: number, { wide, high }: Thing): boolean =>
  stops.some(([a, b]) => Math.abs(a - x) < 80 + wide / 2 && y > b - 160 && y - high < b + 20);

/** Ponds lie between the turns of the road. */
const ponds = [
  [470, 950, 130],
  [960, 1606, 140],
  [470, 2184, 130],
  [960, 2836, 130],
] as const;

const stain = (x: number, y: number, size: number, fill: string): string => {
  const points = Array.from({ length: 9 }, (_, i): Point => {
    const far = size * (0.8 + 0.4 * chance(x + i, y, 4));
    const turn = (i * 2 * Math.PI) / 9;
    return [Math.round(x + far * Math.cos(turn)), Math.round(y + 0.45 * far * Math.sin(turn))];
  });
  return path(soft(points), fill);
};

const pond = ([x, y, size]: readonly [number, number, number]): string =>
  stain(x, y, size + 26, land.lawn) +
  stain(x, y, size + 10, land.earth) +
  stain(x, y, size, land.waterDark) +
  stain(x, y + 4, size - 8, land.water) +
  path(`M${x - size / 2} ${y}q20 -10 40 0t40 0M${x} ${y + 24}q16 -8 32 0t32 0`, 'none', outline(4, land.waterLight)) +
  oval(x - size / 3, y + 22, 20, 9, land.leaf) +
  oval(x + size / 2, y - 12, 18, 8, land.leaf);

const mountain: Thing = {
  wide: 240,
  high: 190,
  shapes:
    oval(10, 0, 126, 26, land.shade) +
    path(
      'M-118 0Q-70 -60 -40 -120Q-14 -186 8 -186Q34 -180 60 -110Q86 -50 118 0Q0 22 -118 0Z',
      '#7c8aa6',
      outline(5, '#4d5d80'),
    ) +
    path('M-36 -126Q-12 -186 8 -186Q32 -182 52 -130Q34 -112 22 -128Q8 -104 -6 -124Q-20 -108 -36 -126Z', '#f3cbb2') +
    path('M-70 -30Q-46 -70 -34 -92M40 -30Q30 -60 34 -84', 'none', outline(5, '#68779a')),
};

/** Something of the emoji drawings that stands on the ground. */
const stands = (name: string, size: number): Thing => ({
  wide: size,
  high: size,
  shapes: oval(size * 0.08, -2, size * 0.5, size * 0.14, land.shade) + at(-size / 2, -size, emoji(name, size)),
});

/** What is to be found on the way, from the mountains in the north to the wet south. */
const sights: readonly (readonly [thing: Thing, x: number, y: number])[] = [
  [mountain, 440, 190],
  [mountain, 640, 150],
  [mountain, 930, 180],
  [mountain, 1310, 190],
  [stands('hut', 110), 480, 580],
  [stands('tent', 96), 950, 720],
  [stands('goat', 60), 1010, 1020],
  [stands('ewe', 56), 930, 1050],
  [things.hay, 1380, 1200],
  [things.hay, 60, 1330],
  [stands('house-with-garden', 120), 480, 1380],
  [things.well, 590, 1390],
  [stands('duck', 44), 930, 1610],
  [stands('hut', 104), 60, 1960],
  [stands('honeybee', 44), 960, 2010],
  [things.willow, 300, 2210],
  [stands('house-with-garden', 116), 960, 2476],
  [stands('canoe', 76), 970, 2850],
  [things.willow, 800, 2850],
];

/** Woods change with the way: firs and stones, then orchards, then bamboo and willows. */
const woods: readonly (readonly Thing[])[] = [
  [things.tree, things.tree, things.stone, things.youngTree],
  [things.tree, things.warmTree, things.bush, things.cherry],
  [things.orange, things.cherry, things.blossom, things.tree],
  [things.bamboo, things.willow, things.bush, things.bamboo],
];

function planted(): (readonly [thing: Thing, x: number, y: number])[] {
  const found: (readonly [Thing, number, number])[] = [...sights];
  for (let y = 60; y < height + 60; y += 62)
    for (let x = 0; x < width + 60; x += 84) {
      const [left, top] = [x + 50 * chance(x, y, 1), y + 36 * chance(x, y, 2)];
      const kinds = woods[Math.min(3, Math.floor((4 * y) / height))] ?? [];
      const thing = kinds[Math.floor(kinds.length * chance(x, y, 3))] ?? things.bush;
      const isTaken =
        found.some(([one, a, b]) => Math.abs(a - left) < (one.wide + thing.wide) / 2.2 && Math.abs(b - top) < 58) ||
        ponds.some(([a, b, size]) => Math.hypot(a - left, (b - top) * 2) < size + 50) ||
        isNearRoad(left, top, 84) ||
        isUnderSign(left, top, thing);
      if (!isTaken && chance(x, y, 4) < 0.72) found.push([thing, left, top]);
    }
  return found.sort((a, b) => a[2] - b[2]);
}

const grass = Array.from({ length: 420 }, (_, i) => {
  const [x, y] = [width * chance(i, 1, 7), height * chance(i, 2, 8)];
  return i % 3
    ? placed(i % 2 ? things.tuft : things.daisies, x, y)
    : stain(x, y, 60 + 60 * chance(i, 3, 9), land.meadowLight);
});

const country = [
  path(`M0 0H${width}V${height}H0Z`, land.meadow),
  ...grass,
  ...ponds.map(pond),
  path(road, 'none', outline(60, land.shade)),
  path(road, 'none', outline(50, land.earth)),
  path(road, 'none', outline(36, land.road)),
  ...stops.map(([x, y]) => oval(x, y, 54, 26, land.earth) + oval(x, y, 42, 19, land.roadLight)),
  ...stops.map(([x, y]) => pool(x, y, 0.8) + placed(things.lantern, x + 62, y - 14, 0.9)),
  ...planted().map(([thing, x, y]) => placed(thing, x, y)),
].join('');

function tile(row: number, column: number): Picture {
  const [left, top] = [column * step, row * step];
  const size = (from: number, end: number) => Math.min(step + 1, end - from);
  return picture(size(left, width), size(top, height), at(-left, -top, country));
}

export default Object.fromEntries(
  Array.from({ length: rows * columns }, (_, i) => {
    const [row, column] = [Math.floor(i / columns), i % columns];
    return [`country/${row + 1}_${column + 1}.png`, tile(row, column)];
  }),
) satisfies Pictures;
