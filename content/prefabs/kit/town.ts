import type { Drawing, NodeSpec } from '../../../src/engine/index.ts';
import { bleed, color, screen } from './theme.ts';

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

/** The middle of each house, its foot and its size. */
const houses = [
  [92, 1452, 1],
  [196, 1462, 1.25],
  [318, 1456, 0.95],
  [520, 1440, 1.2],
  [634, 1448, 1],
] as const;

/** One part of every house, from its left, top, right and bottom. */
const parts = (x1: number, y1: number, x2: number, y2: number, lean = 0): readonly number[][] =>
  houses.map(([x, y, size]) =>
    [x1 + lean, y1, x2 - lean, y1, x2, y2, x1, y2].map((at, i) => Math.round((i % 2 ? y : x) + at * size)),
  );

/** The middle of each tree and its size. */
const trees = [
  [30, 1410, 26],
  [258, 1416, 30],
  [392, 1408, 24],
  [436, 1398, 34],
  [706, 1404, 30],
] as const;

/** A circle, or an oval that is `higher` than wide. */
const round = (x: number, y: number, size: number, higher = 1): readonly number[] =>
  Array.from({ length: 24 }, (_, i) => (i * Math.PI) / 12).flatMap((turn) => [
    Math.round(x + size * Math.cos(turn)),
    Math.round(y + higher * size * Math.sin(turn)),
  ]);

const inked = { stroke: color.brown, strokeWidth: 4 } as const;

/** A cloud on its flat foot: the middle of that, and its size. */
const cloud = (x: number, y: number, size: number): readonly number[][] => [
  ...[
    [-46, 24],
    [-8, 40],
    [40, 30],
  ].map(([aside = 0, high = 0]) => [...round(x + size * aside, y - size * high, size * high)]),
  [x - 46 * size, y - 30 * size, x + 40 * size, y - 30 * size, x + 40 * size, y, x - 46 * size, y],
];

/** Clouds in the sky above them. */
const clouds: readonly Drawing[] = [{ polygons: [...cloud(120, 1190, 1), ...cloud(560, 1130, 1.3)], fill: '#e8f4ec' }];

const townHouses: readonly (Drawing & { polygons: readonly (readonly number[])[] })[] = [
  { polygons: trees.map(([x, y]) => [x - 4, y, x + 4, y, x + 4, y + 60, x - 4, y + 60]), fill: color.brown },
  // One after the other, as some stand before others.
  ...trees.map(([x, y, size]) => ({ polygons: [round(x, y, size, 1.2)], fill: '#8dbd79', ...inked })),
  { polygons: parts(14, -100, 26, -70), fill: '#c98f6a', ...inked },
  { polygons: parts(-32, -56, 32, 20), fill: '#fcefcb', ...inked },
  { polygons: parts(-46, -90, 46, -52, 18), fill: '#e98a63', ...inked },
  { polygons: [...parts(-25, -40, -11, -24), ...parts(11, -40, 25, -24)], fill: '#f7c65c', ...inked, strokeWidth: 3 },
  { polygons: parts(-8, -30, 8, 20), fill: '#b98d5c', ...inked, strokeWidth: 3 },
];

const MEADOW = '#a9d089';

/** What lies in the prefab "Town", which many pages share. */
export const townDrawings: readonly Drawing[] = [
  ...clouds,
  hill(1396, 26, 0.6, '#bfdda4'),
  ...townHouses,
  hill(1470, 16, 3.4, MEADOW),
];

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
const CORNER = 22;

/** Light that spreads from the horizon: the corners of each ray at the edges of the sky, in shares of it. */
const rays = [
  [0, 0.5, 0, 0.24],
  [0.14, 0, 0.27, 0],
  [0.43, 0, 0.57, 0],
  [0.73, 0, 0.86, 0],
  [1, 0.24, 1, 0.5],
] as const;

/** The houses and trees of the town, as wide as a picture, with their feet at its horizon. */
const townOn = (width: number, horizon: number): Drawing[] => {
  const size = width / 748;
  const place = (at: number, i: number) =>
    Math.round(i % 2 ? horizon + size * (at - 1462) : width / 2 + size * (at - 368));
  return townHouses.map((one) => ({ ...one, polygons: one.polygons.map((corners) => corners.map(place)) }));
};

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
  return {
    type: 'Shape',
    x: RIM,
    y: RIM,
    width,
    height,
    drawings: [
      { rect: [0, 0, width, height], radius: CORNER, fill: '#d3ebef' },
      { polygons: light, fill: '#ffffff66' },
      { polygon: [...crest(horizon - 8, 22, 0.6), ...foot], fill: '#c9dfb4' },
      ...(town ? townOn(width, horizon) : []),
      { polygon: [...crest(horizon + 14, 9, 3.4), ...foot], fill: '#b3d491' },
    ],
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
