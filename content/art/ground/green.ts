import { color, emoji, outline, oval, path } from '../draw.ts';
import { fence, gate, hedge } from './borders.ts';
import { fieldAreas } from './fields.ts';
import { horizon } from './horizon.ts';
import { type Area, chance, height, isFree, isPlot, isRoad, type Piece, piece, spot, width } from './land.ts';
import { darkened } from './night.ts';
import { isWet } from './river.ts';
import { placed, type Thing, things } from './things.ts';

/** Something that stands: what lies lower on the screen is drawn later. */
interface Standing {
  readonly depth: number;
  readonly piece: Piece;
  /** On the ground to its right, away from the evening sky. */
  readonly shadow?: Piece;
}

/** The shadow of a trunk with its crown, or of something low. */
function shadowOf({ wide, high }: Thing, x: number, y: number, size: number): Piece {
  const [far, rx] = [0.8 * high * size, 0.52 * wide * size];
  const crown = oval(x + far, y, rx, 0.34 * rx, color.dusk);
  return piece(
    [
      [x, y],
      [x + far + rx, y],
    ],
    high > 50 ? path(`M${x} ${y}h${far}`, 'none', outline(9, color.dusk)) + crown : crown,
    rx,
  );
}

const stand = (thing: Thing, u: number, v: number, size = 1): Standing => {
  const [x, y] = spot(u, v);
  const half = (thing.wide * size) / 2 + 14;
  return {
    depth: u + v,
    piece: darkened(
      { box: [x - half, y - thing.high * size - 14, x + half, y + 26 * size], shapes: placed(thing, x, y, size) },
      u,
      v,
    ),
    shadow: shadowOf(thing, x, y, size),
  };
};

/** Earth tracks lead on from the ends of the roads. */
export const tracks: readonly Area[] = [
  [-22, 32.8, -10, 34.2],
  [-2, 50.8, 5, 52.2],
  [20.8, 67, 22.2, 76],
  [31.8, 67, 33.2, 88],
  [66, 32.8, 88, 34.2],
  [31.8, -22, 33.2, 10],
  [68, 16.8, 78, 18.2],
];

const near = (areas: readonly Area[], u: number, v: number, rim: number) =>
  areas.some(([u0, v0, u1, v1]) => u > u0 - rim && u < u1 + rim && v > v0 - rim && v < v1 + rim);

const inPicture = (u: number, v: number) => {
  const [x, y] = spot(u, v);
  return x > -80 && x < width + 80 && y > horizon + 110 && y < height + 160;
};

/** Soft hills of chance: woods stand where it is high, clearings lie where it is low. */
function woods(u: number, v: number): number {
  const far = 5;
  const [x, y] = [Math.floor(u / far), Math.floor(v / far)];
  const [s, t] = [u / far - x, v / far - y].map((part) => part * part * (3 - 2 * part)) as [number, number];
  const at = (dx: number, dy: number) => chance(x + dx, y + dy, 11);
  return (at(0, 0) * (1 - s) + at(1, 0) * s) * (1 - t) + (at(0, 1) * (1 - s) + at(1, 1) * s) * t;
}

/** Kept free of trees: the landing stage, the goats' meadow, the hay. */
const clearings: readonly Area[] = [
  [-4, 25, 2, 31],
  [-15, 32, -9, 39],
  [33.4, 3.4, 36.6, 7],
  [65, 13.4, 68, 16],
];

const orchard: Area = [68.5, 18.8, 90, 32.2];

/** What would like to grow here, the tallest first. */
function wishes(u: number, v: number): Thing[] {
  const pick = chance(u, v, 8);
  const wood = woods(u, v);
  const low = [things.youngTree, things.bush, things.blossom, things.stone];
  if (isWet(u, v, 2.2)) return pick < 0.3 ? [things.willow] : pick < 0.4 ? [things.stone] : [];
  if (wood > 0.52)
    return pick < 0.5
      ? [pick < 0.07 ? things.warmTree : woods(u + 40, v) > 0.62 ? things.bamboo : things.tree, ...low]
      : [];
  return pick < 0.05 ? low.slice(Math.floor(pick * 80)) : [];
}

function wild(): Standing[] {
  const found: Standing[] = [];
  for (let v = -30; v < 90; v++) {
    for (let u = -26; u < 90; u++) {
      const [x, y] = [u + 0.2 + 0.6 * chance(u, v, 5), v + 0.2 + 0.6 * chance(u, v, 6)];
      if (!inPicture(x, y) || isRoad(x, y) || isPlot(x, y) || isWet(x, y, 0.9)) continue;
      if (near(fieldAreas, x, y, 0.5) || near(tracks, x, y, 0.6) || near([orchard, ...clearings], x, y, 0.4)) continue;
      // The gardens inside the town are laid out by hand.
      if (x > 3 && x < 67 && y > 16 && y < 53 && x + y < 98 && x - y > -44) continue;
      if (x > 22 && x < 31 && y > 52 && y < 68) continue;
      const size = 0.9 + 0.25 * chance(u, v, 7);
      const thing = wishes(u, v).find((one) => isFree(x, y, one.wide * size, one.high * size));
      if (thing) found.push(stand(thing, x, y, size));
    }
  }
  return found;
}

const row = (count: number, one: (i: number) => Standing | readonly Standing[]) =>
  Array.from({ length: count }, (_, i) => one(i)).flat();

/** Hedges and fences go bit by bit between the trees. */
const cut = (u0: number, v0: number, u1: number, v1: number): Standing => ({
  depth: Math.max(u0 + v0, u1 + v1),
  piece: hedge([u0, v0, u1, v1]),
});

const rails = (u: number, v: number, to: number): Standing[] =>
  fence([u, v, to, v]).map((piece, i) => ({ depth: u + v + i * 0.8, piece }));

const animal = (name: string, u: number, v: number, size = 44) =>
  stand(
    { wide: size, high: size, shapes: `<g transform="translate(${-size / 2} ${-size})">${emoji(name, size)}</g>` },
    u,
    v,
  );

/** The first that hides nothing here. */
const first = (u: number, v: number, wanted: readonly Thing[]): Standing[] =>
  wanted
    .filter((one) => !isRoad(u, v) && isFree(u, v, one.wide, one.high))
    .slice(0, 1)
    .map((one) => stand(one, u, v));

/** What people have planted and put up. */
const gardens = (): Standing[] => [
  // Trees and lamps along the market road.
  ...row(22, (i) =>
    first(30.5, 36 + i * 1.5, i % 2 ? [things.lamp, things.blossom] : [things.youngTree, things.flowers]),
  ),
  // Hedges where gardens meet the lanes.
  cut(23.6, 35.4, 23.6, 38.6),
  cut(23.6, 41.5, 23.6, 43.4),
  cut(23.6, 44.4, 23.6, 47.6),
  ...row(3, (i) => cut(23.6, 53.4 + i * 4, 23.6, 56.6 + i * 4)),
  ...row(3, (i) => cut(34.5 + i * 5, 19.6, 38.5 + i * 5, 19.6)),
  ...[20.4, 24.4, 28.4, 35.4, 39.4].map((v) => cut(49.6, v, 49.6, v + 3.2)),
  // Small greens between the plots.
  stand(things.flowers, 25.2, 40.1),
  stand(things.flowers, 28.4, 39.9),
  stand(things.cherry, 26.8, 40.8),
  stand(things.flowers, 25, 49),
  stand(things.cherry, 26.8, 49.8),
  stand(things.flowers, 28.6, 48.9),
  stand(things.cherry, 35.7, 40.8),
  stand(things.flowers, 37.3, 40.3),
  stand(things.blossom, 34.6, 41.8),
  stand(things.youngTree, 35.6, 42.7),
  stand(things.lamp, 35.1, 43.3),
  // The well at its yard.
  stand(things.well, 38.6, 45.7),
  stand(things.bush, 39.7, 45.3),
  // The orchard.
  ...row(9, (i) => row(7, (j) => first(69.6 + i * 2, 19.8 + j * 2, [things.orange]))).filter(
    ({ piece }) => piece.box[0] < width && piece.box[1] < height,
  ),
  ...rails(68, 32.3, 84),
  ...rails(35, 7.6, 61),
  { depth: 39, piece: gate(30.7, 34.3, 8.7) },
  stand(things.hay, 34.6, 4.6),
  stand(things.hay, 35.6, 5.6, 0.85),
  stand(things.hay, 66.4, 14.6),
  animal('goat', -10.4, 36.2),
  animal('ewe', -11.2, 37.4, 40),
  animal('duck', -5, 38, 30),
  animal('duck', -4.4, 39.1, 26),
];

const standing = [...wild(), ...gardens()].sort((a, b) => a.depth - b.depth);

export const green: readonly Piece[] = standing.map(({ piece }) => piece);
export const shadows: readonly Piece[] = standing.flatMap(({ shadow }) => shadow ?? []);
