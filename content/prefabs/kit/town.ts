import type { Drawing, NodeSpec } from '../../../src/engine/index.ts';
import { bleed, color, screen, ui } from './theme.ts';

/** Within the rim of the page. */
const [left, right, foot] = [4 - bleed.x, screen.width + bleed.x - 4, screen.height + bleed.y - 4];

/** A hill from edge to edge. Its crest is `rise` above or below `top`, and moves along by `shift`. */
function hill(top: number, rise: number, shift: number, fill: string): Drawing {
  const crest = Array.from({ length: 25 }, (_, i) => {
    const x = left + ((right - left) * i) / 24;
    return [x, Math.round(top - rise * Math.sin(x / 150 + shift))];
  });
  return { polygon: [...crest.flat(), right, foot, left, foot], fill };
}

/** The corners of a circle. */
const round = (x: number, y: number, size: number): readonly number[] =>
  Array.from({ length: 24 }, (_, i) => (i * Math.PI) / 12).flatMap((turn) => [
    Math.round(x + size * Math.cos(turn)),
    Math.round(y + size * Math.sin(turn)),
  ]);

/** A cloud on its flat foot: the middle of that, and its size. */
const cloud = (x: number, y: number, size: number): readonly number[][] => [
  ...[
    [-46, 24],
    [-8, 40],
    [40, 30],
  ].map(([aside = 0, high = 0]) => [...round(x + size * aside, y - size * high, size * high)]),
  [x - 46 * size, y - 30 * size, x + 40 * size, y - 30 * size, x + 40 * size, y, x - 46 * size, y],
];

const sky: Drawing = { polygons: cloud(590, 1255, 0.62), fill: '#f9d9ac' };

const MEADOW = '#7d9f66';

/** The houses of the map in a row. What lies before them hides their feet. */
const STREET = { skin: 'resources/image/view/town.png', width: 776, height: 200 } as const;

const FIELDS = 1500;

/** Hills in the last light, at the foot of every page. */
export const hills: readonly NodeSpec[] = [
  ...[
    [240, 168],
    [136, 128],
    [40, 40],
  ].map(
    ([up = 0, height = 0], i): NodeSpec => ({
      type: 'Image',
      skin: ui(`hill_${i + 1}`),
      x: left,
      y: FIELDS - up,
      width: right - left,
      height,
    }),
  ),
  {
    type: 'Image',
    skin: ui('white'),
    color: MEADOW,
    x: left,
    y: FIELDS - 4,
    width: right - left,
    height: foot - FIELDS + 4,
  },
];

/** What lies in the prefab "Town", which many pages share. */
export const townParts: Pick<Extract<NodeSpec, { type: 'Shape' }>, 'drawings' | 'nodes'> = {
  drawings: [sky],
  nodes: [
    { type: 'Image', ...STREET, x: left, y: 1290 },
    { type: 'Shape', drawings: [hill(1478, 12, 3.4, MEADOW)] },
  ],
};

/** The town at the foot of a screen that may have little to show. Rows lie over it. */
export const town: NodeSpec = { type: 'Prefab', name: 'Town', source: 'resources/prefabs/Town.lh' };

/** The town so far above the foot of its page, on a meadow for what lies below it. */
export const townAbove = (height: number): NodeSpec => ({
  ...town,
  y: -height,
  nodes: [{ type: 'Shape', y: foot, drawings: [{ rect: [left, 0, right - left, height], fill: MEADOW }] }],
});

/** The rim of a plate around a picture, and the corners of the picture. */
const RIM = 8;
/** The lower edge of a plate. */
const EDGE = 5;
const CORNER = 16;

/** Light that spreads from the horizon: the corners of each ray at the edges of the sky, in shares of it. */
const rays = [
  [0, 0.5, 0, 0.24],
  [0.14, 0, 0.27, 0],
  [0.43, 0, 0.57, 0],
  [0.73, 0, 0.86, 0],
  [1, 0.24, 1, 0.5],
] as const;

/** As much of the town as a picture of this width shows, behind the meadow that begins at the horizon. */
const townOn = (width: number, horizon: number): NodeSpec => ({
  type: 'Node',
  y: horizon + 16 - STREET.height,
  width,
  height: STREET.height,
  clip: true,
  nodes: [{ type: 'Image', ...STREET, x: Math.round((width - STREET.width) / 2) }],
});

/** A meadow in bright light, for what stands on it. It fills a plate of this size. `town`: the town stands behind it. */
export function meadow(plateWidth: number, plateHeight: number, horizon: number, town = false): NodeSpec {
  const [width, height] = [plateWidth - 2 * RIM, plateHeight - 2 * RIM - EDGE];
  const crest = (top: number, rise: number, shift: number) =>
    Array.from({ length: 25 }, (_, i) => {
      const x = (width * i) / 24;
      return [x, Math.round(top - rise * Math.sin(x / 130 + shift))];
    }).flat();
  const turns = Array.from({ length: 6 }, (_, i) => (i * Math.PI) / 10);
  const foot = [
    ...turns.map((turn) => [width - CORNER * (1 - Math.cos(turn)), height - CORNER * (1 - Math.sin(turn))]),
    ...turns.map((turn) => [CORNER * (1 - Math.sin(turn)), height - CORNER * (1 - Math.cos(turn))]),
  ].flat();
  const light = rays.map(([x1, y1, x2, y2]) => [
    ...[width / 2, horizon],
    ...[x1 * width, y1 * horizon],
    ...[x2 * width, y2 * horizon],
  ]);
  const near: Drawing = { polygon: [...crest(horizon + 14, 9, 3.4), ...foot], fill: '#a3bf7f' };
  return {
    type: 'Shape',
    x: RIM,
    y: RIM,
    width,
    height,
    drawings: [
      { rect: [0, 0, width, height], radius: CORNER, fill: '#f4c48c' },
      { polygons: light, fill: '#ffe9b080' },
      { polygon: [...crest(horizon - (town ? 48 : 8), 22, 0.6), ...foot], fill: '#8fb09a' },
      ...(town ? [] : [near]),
    ],
    ...(town && { nodes: [townOn(width, horizon), { type: 'Shape', drawings: [near] }] }),
  };
}

/** The roof over a counter so wide, as over the stalls of the street; or the cloth of a table, which hangs lower. */
export function awning(width: number, drop = 26): NodeSpec {
  const wide = width / 12;
  const half = wide / 2;
  // Each stripe has a round end.
  const end = Array.from({ length: 13 }, (_, i) => (i * Math.PI) / 12);
  const stripe = (x: number): number[] => [
    ...[x, 0, x + wide, 0],
    ...end.flatMap((angle) => [x + half + half * Math.cos(angle), drop + half * Math.sin(angle)]),
  ];
  return {
    type: 'Shape',
    x: 0,
    y: 0,
    width,
    height: drop + half,
    drawings: [color.jade, color.cream].map((fill, first) => ({
      polygons: Array.from({ length: 6 }, (_, i) => stripe(wide * (2 * i + first))),
      fill,
      stroke: color.brown,
      strokeWidth: 4,
    })),
  };
}
