import type { Drawing, NodeSpec } from '../../../src/engine/index.ts';
import { bleed, screen } from './theme.ts';

/** Within the rim of the page. */
const [left, right, foot] = [4 - bleed.x, screen.width + bleed.x - 4, screen.height + bleed.y - 4];

/** A hill from edge to edge, down to `end`: its crest is `rise` above or below `top`, and moves along by `shift`. */
function hill(top: number, rise: number, shift: number, fill: string, end = foot): Drawing {
  const crest = Array.from({ length: 25 }, (_, i) => {
    const x = left + ((right - left) * i) / 24;
    return [x, Math.round(top - rise * Math.sin(x / 150 + shift))];
  });
  return { polygon: [...crest.flat(), right, end, left, end], fill };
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

export const townHouses: readonly Drawing[] = [
  { polygons: parts(-32, -56, 32, 20), fill: '#f8e8c0' },
  { polygons: parts(-46, -90, 46, -52, 18), fill: '#eec3a0' },
  { polygons: parts(-9, -30, 9, 20), fill: '#dfc394' },
];

/** The town so far above the foot of its page, on a meadow for what lies below it. */
export const townAbove = (height: number): NodeSpec => ({
  type: 'Shape',
  name: 'Town',
  x: 0,
  y: -height,
  width: screen.width,
  height: screen.height,
  drawings: [hill(1396, 26, 0.6, '#eef0c4'), ...townHouses, hill(1470, 16, 3.4, '#dbe3ae', foot + height)],
});

/** The town in the colours of the page, at the foot of a screen that may have little to show. Rows lie over it. */
export const town = townAbove(0);
