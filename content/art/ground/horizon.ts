import { at, box, circle, outline, path } from '../draw.ts';
import { pagoda } from '../street.ts';
import { chance, type Piece, width } from './land.ts';

/** Where the land ends at the upper edge of the picture: hills, and behind them the last light of the day. */
export const horizon = 430;

const piece = (top: number, bottom: number, shapes: string): Piece => ({ box: [0, top, width, bottom], shapes });

/** From the zenith down, each band with its upper edge. */
const bands = [
  ['#47729a', 0],
  ['#6f80a8', 70],
  ['#9a8cab', 118],
  ['#c9929f', 160],
  ['#e9a28f', 200],
  ['#f5b487', 238],
  ['#fbcb8f', 274],
] as const;

/** A line of soft waves from edge to edge: how wide they are, and how high. */
function waves(top: number, wide: number, rise: number, salt: number): string {
  const count = Math.ceil(width / wide);
  const crest = Array.from({ length: count }, (_, i) => {
    const high = rise * (0.45 + 1.1 * chance(i, salt, 60));
    return `Q${(i + 0.5) * wide} ${Math.round(top - high)} ${(i + 1) * wide} ${top}`;
  });
  return `M0 ${top}${crest.join('')}`;
}

const ridge = (top: number, wide: number, rise: number, fill: string, salt: number): Piece =>
  piece(top - 1.6 * rise, horizon, path(`${waves(top, wide, rise, salt)}V${horizon}H0Z`, fill));

const sky = bands.map(([fill, top], i) =>
  piece(
    top - 12,
    horizon,
    i
      ? path(`M0 ${top}Q380 ${top - 22} 760 ${top}${'t760 0'.repeat(8)}V${horizon}H0Z`, fill)
      : box(0, 0, width, horizon, 0, fill),
  ),
);

/** The woods at the foot of the hills: crowns above, and below the uneven edge of the meadow. */
const woods = (lower: number, fill: string): string => {
  const step = 46;
  const crowns = Array.from({ length: Math.ceil(width / step) + 1 }, (_, i) => {
    const [x, r] = [i * step, 24 + 22 * chance(i, lower, 61)];
    return `M${x - r} ${horizon + lower}a${r} ${r} 0 0 1 ${2 * r} 0q${-r} ${r * 0.7} ${-2 * r} 0z`;
  });
  return path(crowns.join(''), fill);
};

const stars = [2210, 2560, 2930, 3320, 3800, 1700, 1250, 4400, 5100, 5700, 620, 240].map((x, i) =>
  circle(x, 18 + ((i * 37) % 90), 2.5 + (i % 3), '#fff3cf'),
);

/** On their way home. */
const birds = [2460, 2510, 2535, 3420, 3470, 4300, 1500, 1560].map((x, i) =>
  path(`M${x} ${226 + (i % 3) * 14}q8 -9 14 0q6 -9 14 0`, 'none', outline(4, '#6b5674')),
);

export const hills: readonly Piece[] = [
  ...sky,
  piece(200, 270, birds.join('')),
  piece(0, 130, stars.join('')),
  ridge(372, 520, 150, '#8b86a3', 1),
  ridge(396, 390, 120, '#66789a', 2),
  piece(150, horizon, [2690, 4700, 900].map((x) => at(x, 372, pagoda(0, 0), 0.8)).join('')),
  ridge(416, 300, 70, '#4b6a88', 3),
  piece(horizon - 60, horizon + 60, woods(0, '#3a6070') + woods(26, '#416b70')),
];
