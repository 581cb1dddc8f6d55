import { readdirSync, readFileSync } from 'node:fs';
import layers from '../../map/home.ts';
import { path } from '../draw.ts';

/** The picture under the town map. A cell is a diamond of 120 × 60 pixels; u and v count cells along its two sides. */
export const width = 6107;
export const height = 3493;

export type Point = readonly [x: number, y: number];

/** Two opposite corners in cells; the second lies lower on the screen. */
export type Area = readonly [u0: number, v0: number, u1: number, v1: number];

export const spot = (u: number, v: number, z = 0): Point => [
  Math.round((u - v) * 60 + 2940),
  Math.round((u + v) * 30 - 160 - z),
];

/** Shapes with the rectangle that they fill, so that each tile holds only what shows on it. */
export interface Piece {
  readonly box: readonly [left: number, top: number, right: number, bottom: number];
  readonly shapes: string;
}

export function piece(points: readonly Point[], shapes: string, rim = 8): Piece {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  return {
    box: [Math.min(...xs) - rim, Math.min(...ys) - rim, Math.max(...xs) + rim, Math.max(...ys) + rim],
    shapes,
  };
}

export const corners = ([u0, v0, u1, v1]: Area, z = 0): Point[] => [
  spot(u0, v0, z),
  spot(u1, v0, z),
  spot(u1, v1, z),
  spot(u0, v1, z),
];

export const straight = (points: readonly Point[], end = 'Z') => `M${points.map((p) => p.join(' ')).join('L')}${end}`;

const middle = (a: Point, b: Point, t = 0.5): Point => [
  Math.round(a[0] + (b[0] - a[0]) * t),
  Math.round(a[1] + (b[1] - a[1]) * t),
];

/** A closed line that turns softly at each point. */
export function soft(points: readonly Point[]): string {
  const next = (i: number) => points[(i + 1) % points.length] as Point;
  const start = middle(points.at(-1) as Point, next(-1));
  return `M${start.join(' ')}${points.map((p, i) => `Q${p.join(' ')} ${middle(p, next(i)).join(' ')}`).join('')}Z`;
}

/** A polygon whose corners are cut round; `by` is the part of each side that the curve takes. */
export function rounded(points: readonly Point[], by = 0.1): string {
  const side = (i: number) => points[(i + points.length) % points.length] as Point;
  return `M${points
    .map((p, i) => `${middle(p, side(i - 1), by).join(' ')}Q${p.join(' ')} ${middle(p, side(i + 1), by).join(' ')}`)
    .join('L')}Z`;
}

export const patch = (area: Area, fill: string, by = 0.1): Piece =>
  piece(corners(area), path(rounded(corners(area), by), fill));

/** Always the same number from 0 to 1 for a place. */
export function chance(u: number, v: number, salt = 0): number {
  let n =
    Math.imul(Math.round(u * 8) + 4096, 374761393) ^ Math.imul(Math.round(v * 8) + 4096, 668265263) ^ (salt * 7919);
  n = Math.imul(n ^ (n >>> 13), 1274126177);
  return ((n ^ (n >>> 16)) >>> 0) / 2 ** 32;
}

/** Where the player may come to build, block by block. */
export const plots: readonly Area[] = readdirSync('content/tables/TerrainUnlock').flatMap((file) => {
  const [head = '', ...rows] = readFileSync(`content/tables/TerrainUnlock/${file}`, 'utf8').trim().split('\n');
  const column = head.split('\t').indexOf('gridList');
  return rows.flatMap((row) => {
    const cells = (row.split('\t')[column] ?? '').split(',').map(Number);
    return Array.from({ length: cells.length / 4 }, (_, i): Area => {
      const [x0 = 0, y0 = 0, x1 = 0, y1 = 0] = cells.slice(i * 4, i * 4 + 4);
      return [Math.min(x0, x1), Math.min(y0, y1), Math.max(x0, x1) + 1, Math.max(y0, y1) + 1];
    });
  });
});

const within = (areas: readonly Area[], u: number, v: number) =>
  areas.some(([u0, v0, u1, v1]) => u >= u0 && u < u1 && v >= v0 && v < v1);

export const isRoad = (u: number, v: number) => {
  const [x, y] = [Math.floor(u), Math.floor(v)];
  return x >= 0 && y >= 0 && layers.Base.tile(x, y) === 10;
};

export const isPlot = (u: number, v: number) => within(plots, u, v);

/** Roads as long strips of cells: what the map says, gathered row by row and then down. */
export const roads: readonly Area[] = (() => {
  const found: [number, number, number, number][] = [];
  for (let y = 0; y < layers.Base.height; y++) {
    for (let x = 0; x < layers.Base.width; x++) {
      if (!isRoad(x, y)) continue;
      const start = x;
      while (isRoad(x, y)) x++;
      const above = found.find(([u0, , u1, v1]) => u0 === start && u1 === x && v1 === y);
      if (above) above[3]++;
      else found.push([start, y, x, y + 1]);
    }
  }
  return found;
})();

/** Whether something that stands here hides no house, no building ground and nobody who walks behind it. */
export function isFree(u: number, v: number, wide: number, high: number): boolean {
  for (let up = 0; up <= high; up += 12) {
    // Narrow at the foot, wide in the middle, round at the top.
    const half = (wide / 2) * Math.sin(Math.PI * Math.min(1, 0.15 + (0.75 * up) / high));
    for (const side of [-half, 0, half]) {
      const [x, y] = [u - up / 60 + side / 120, v - up / 60 - side / 120];
      if (isRoad(x, y) || isPlot(x, y)) return false;
    }
  }
  return true;
}
