import { outline, oval, path } from '../draw.ts';
import { chance, corners, type Piece, type Point, piece, soft, spot, straight } from './land.ts';
import { land } from './things.ts';

/** The river runs past the town in the west, from the top of the picture to its left edge. */
const left = (v: number) => -8.6 + 0.7 * Math.sin(v / 3.1);
const right = (v: number) => -2.6 + 0.5 * Math.sin(v / 2.7 + 1);

/** Whether the place lies in the river or less than `rim` cells from it. */
export const isWet = (u: number, v: number, rim = 0) => u > left(v) - rim && u < right(v) + rim;

const from = 4;
const to = 56;

/** A band along the river, `grow` cells wider on each side than the water. */
function band(grow: number, lower = 0): Point[] {
  const steps = Array.from({ length: (to - from) / 2 + 1 }, (_, i) => from + i * 2);
  return [
    ...steps.map((v) => spot(left(v) - grow, v, -lower)),
    ...steps.reverse().map((v) => spot(right(v) + grow, v, -lower)),
  ];
}

const layer = (grow: number, fill: string, lower = 0) => {
  const points = band(grow, lower);
  return piece(points, path(soft(points), fill));
};

/** A few quiet waves that follow the stream. */
const waves = Array.from({ length: 46 }, (_, i): Piece => {
  const v = 10 + i;
  const u = left(v) + 1.1 + chance(i, 3) * 3.6;
  const long = 0.7 + chance(i, 5) * 1.3;
  const [a, b, c] = [spot(u, v), spot(u + 0.25, v + long / 2), spot(u, v + long)];
  const fill = i % 3 ? land.waterLight : land.waterDark;
  return piece([a, b, c], path(`M${a.join(' ')}Q${b.join(' ')} ${c.join(' ')}`, 'none', outline(4, fill)));
});

const leaves = [
  [-3.6, 21],
  [-4.2, 21.6],
  [-3.5, 22.3],
  [-7.6, 27.6],
  [-7.2, 28.5],
  [-3.7, 42.2],
  [-4.4, 43],
  [-7.7, 39.4],
].map(([u = 0, v = 0], i): Piece => {
  const [x, y] = spot(u, v);
  const bloom = i % 3 ? '' : oval(x + 4, y - 7, 8, 7, land.rose) + oval(x + 4, y - 9, 4, 5, land.petal);
  return piece(
    [[x, y]],
    oval(x, y, 20, 10, land.leaf) + path(`M${x} ${y}l16 -7`, 'none', outline(3, land.water)) + bloom,
    30,
  );
});

export const water: readonly Piece[] = [
  layer(1.5, land.lawn),
  layer(0.5, land.earth),
  layer(0.22, land.earthDark),
  layer(0, land.waterDark),
  layer(-0.08, land.water, 12),
  ...waves,
  ...leaves,
];

/** A bridge of stone carries the main street over the water. */
function bridge(): Piece {
  const [start, end] = [-10.4, 0];
  const rise = (u: number) => 58 * Math.max(0, 1 - ((u - (start + end) / 2) / ((end - start) / 2)) ** 2);
  const steps = Array.from({ length: 14 }, (_, i) => start + ((end - start) * i) / 13);
  const edge = (v: number, up = 0) => steps.map((u) => spot(u, v, rise(u) + up));
  const [back, front] = [edge(32.1), edge(34.9)];
  const foot = [spot(end, 34.9), spot(start, 34.9)];
  const opening = (middle: number, half: number, high: number) => {
    const [a, b] = [spot(middle - half, 34.9), spot(middle + half, 34.9)];
    const [c, d] = [spot(middle - half, 34.9, high * 1.3), spot(middle + half, 34.9, high * 1.3)];
    const arch = `M${a.join(' ')}C${c.join(' ')} ${d.join(' ')} ${b.join(' ')}`;
    return path(arch, '#5d82a8') + path(arch, 'none', outline(5, land.stoneDark));
  };
  const rail = (v: number) =>
    path(straight(edge(v, 20), ''), 'none', outline(9, land.stoneDark)) +
    path(straight(edge(v, 21), ''), 'none', outline(5, land.stoneLight)) +
    steps
      .filter((_, i) => i % 2 === 0 || i === 13)
      .map((u) => {
        const [x, y] = spot(u, v, rise(u));
        return (
          path(`M${x} ${y}V${y - 27}`, 'none', outline(13, land.stoneDark)) +
          path(`M${x} ${y}V${y - 27}`, 'none', outline(8, land.stone))
        );
      })
      .join('');
  const joints = steps
    .slice(1, -1)
    .map((u) => path(straight([spot(u, 32.3, rise(u)), spot(u, 34.7, rise(u))], ''), 'none', outline(3, land.roadDark)))
    .join('');
  return piece(
    [...back, ...front, ...foot],
    path(
      straight([
        spot(right(35) - 0.2, 34.9),
        spot(left(35) + 0.2, 34.9),
        spot(left(35) + 0.2, 35.6),
        spot(right(35) - 0.2, 35.6),
      ]),
      land.waterDark,
    ) +
      rail(32.1) +
      path(straight([...front, ...foot]), land.stone, outline(4, land.stoneDark)) +
      opening(-5.3, 1.25, 42) +
      opening(-7.8, 0.8, 26) +
      opening(-2.9, 0.8, 26) +
      path(straight([...back, ...front.toReversed()]), land.road, outline(4, land.stoneDark)) +
      joints +
      rail(34.9),
    40,
  );
}

/** A landing stage with a boat. */
function landing(): Piece {
  const deck = corners([-4.9, 27, -1.9, 28.2], 8);
  const planks = [0, 1, 2, 3, 4, 5]
    .map((i) =>
      path(
        straight([spot(-4.5 + i * 0.45, 27, 8), spot(-4.5 + i * 0.45, 28.2, 8)], ''),
        'none',
        outline(3, land.woodDark),
      ),
    )
    .join('');
  const post = (u: number, v: number) => {
    const [x, y] = spot(u, v, 8);
    return (
      path(`M${x} ${y + 18}V${y - 12}`, 'none', outline(11, land.woodDark)) +
      path(`M${x} ${y + 18}V${y - 12}`, 'none', outline(6, land.wood))
    );
  };
  const [x, y] = spot(-5.7, 29.2);
  const boat =
    oval(x, y + 16, 66, 14, land.waterDark) +
    path(
      `M${x - 74} ${y - 16}Q${x} ${y + 6} ${x + 74} ${y - 16}Q${x + 54} ${y + 22} ${x} ${y + 22}Q${x - 54} ${y + 22} ${x - 74} ${y - 16}Z`,
      land.wood,
      outline(4, land.woodDark),
    ) +
    path(`M${x - 58} ${y - 9}Q${x} ${y + 10} ${x + 58} ${y - 9}Q${x} ${y + 2} ${x - 58} ${y - 9}Z`, land.woodDark) +
    path(
      `M${x - 30} ${y + 2}V${y - 18}Q${x} ${y - 46} ${x + 30} ${y - 18}V${y + 2}Q${x} ${y + 8} ${x - 30} ${y + 2}Z`,
      '#d9c08a',
      outline(4, land.woodDark),
    ) +
    path(`M${x - 12} ${y + 4}V${y - 29}M${x + 12} ${y + 4}V${y - 29}`, 'none', outline(3, '#b99b63'));
  return piece(
    [...deck, [x, y]],
    post(-4.7, 27) +
      path(straight(deck), '#c39a63', outline(5, land.woodDark)) +
      planks +
      post(-4.8, 28.1) +
      post(-2.9, 28.2) +
      boat,
    84,
  );
}

export const crossings: readonly Piece[] = [landing(), bridge()];
