import type { Tables } from '../core/tables.gen.ts';

/** The town's tile map as the Tiled editor writes it; only the parts that are read here. */
export interface TileMap {
  readonly layers: readonly TileLayer[];
}

interface TileLayer {
  readonly name: string;
  readonly width: number;
  readonly height: number;
  readonly chunks: readonly {
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly data: readonly number[];
  }[];
}

/** Tile values by column and row. */
export type Tiles = readonly (readonly number[])[];

export interface Cell {
  readonly x: number;
  readonly y: number;
}

/** The cells that a building takes along x and y. */
export interface Footprint {
  readonly width: number;
  readonly height: number;
}

/** The ground that a house covers. */
export const HOUSE: Footprint = { width: 3, height: 3 };

/** Two opposite corners of a rectangle of cells, the lower ones first; all of them lie in it. */
export type Corners = readonly [x0: number, y0: number, x1: number, y1: number];

/** Tiles of the layer "Base": ground to build on, and roads. One can walk on both. */
const GROUND = 3;
const ROAD = 10;
/** A tile of the layer "LimitWalk" on which people walk only once the plot is open. */
const CLOSED = 2;

/** The tiles of a layer, by column and row; 0 where there are none. */
export function tilesOf({ layers }: TileMap, name: string): number[][] {
  const layer = layers.find((one) => one.name === name);
  if (!layer) throw new Error('Base layer not found');
  const tiles = Array.from({ length: layer.width }, () => new Array<number>(layer.height).fill(0));
  for (const { x, y, width, data } of layer.chunks) {
    if (x < 0 || y < 0) continue;
    for (const [i, tile] of data.entries()) {
      const column = tiles[x + (i % width)];
      const row = y + Math.floor(i / width);
      if (column && row < layer.height) column[row] = tile;
    }
  }
  return tiles;
}

export const isGround = (tile: number | undefined): boolean => tile === GROUND;

/** Whether people walk on a tile; `limit` is that of the layer "LimitWalk", which only an open plot lifts. */
export const isWay = (tile: number | undefined, limit: number | undefined, isOpen: boolean): boolean =>
  (tile === GROUND || tile === ROAD) && (limit !== CLOSED || isOpen);

/** The cells under a building, from its front corner backwards. */
export function cellsUnder({ x, y }: Cell, { width, height }: Footprint): Cell[] {
  return Array.from({ length: width * height }, (_, i) => ({ x: x - Math.floor(i / height), y: y - (i % height) }));
}

export function rectangles(list: readonly number[]): Corners[] {
  return Array.from({ length: Math.floor(list.length / 4) }, (_, i) => {
    const [xa = 0, ya = 0, xb = 0, yb = 0] = list.slice(i * 4);
    return [Math.min(xa, xb), Math.min(ya, yb), Math.max(xa, xb), Math.max(ya, yb)];
  });
}

/** The plots that every player has from the start. */
const firstPlots = [1001, 1002];

export const openPlots = (bought: readonly number[]): number[] => [...new Set([...bought, ...firstPlots])];

export const nextPlot = (plots: readonly Tables['TerrainUnlock'][], open: readonly number[]) =>
  plots.find(({ id }) => !open.includes(id));

/** The rectangles of the open plots: those to build on, or those to walk on. */
export const openLand = (
  plots: readonly Tables['TerrainUnlock'][],
  open: readonly number[],
  land: 'gridList' | 'unlockList',
): Corners[] => plots.filter(({ id }) => open.includes(id)).flatMap((plot) => rectangles(plot[land]));

export const liesIn = ({ x, y }: Cell, areas: readonly Corners[]): boolean =>
  areas.some(([x0, y0, x1, y1]) => x >= x0 && x <= x1 && y >= y0 && y <= y1);

/** Whether one can build on a cell, if nothing stands there; the tiles are those of the layer "Base". */
export const isSite = (cell: Cell, tiles: Tiles, land: readonly Corners[]): boolean =>
  isGround(tiles[cell.x]?.[cell.y]) && liesIn(cell, land);

/** The cells of a square around a middle, its outline only: the lower columns first, and in each the lower rows. */
function* ring(middle: Cell, distance: number): Iterable<Cell> {
  for (let x = middle.x - distance; x <= middle.x + distance; x++) {
    const isSide = Math.abs(x - middle.x) === distance;
    for (let y = middle.y - distance; y <= middle.y + distance; y += isSide ? 1 : 2 * distance) yield { x, y };
  }
}

/** The places of a grid where something fits, from the middle outwards. */
export function* placesFor(columns: number, rows: number, fits: (cell: Cell) => boolean): Iterable<Cell> {
  const middle = { x: Math.floor(columns / 2), y: Math.floor(rows / 2) };
  for (let distance = 0; distance <= Math.max(middle.x, middle.y); distance++)
    for (const cell of ring(middle, distance)) if (fits(cell)) yield cell;
}

/** Picks the place that leaves the most sites for houses; of several, the first. */
export function thriftiest(places: Iterable<Cell>, size: Footprint, sites: readonly Cell[]): Cell | undefined {
  const isTaken =
    ({ x, y }: Cell) =>
    (site: Cell) =>
      site.x - HOUSE.width < x && x - size.width < site.x && site.y - HOUSE.height < y && y - size.height < site.y;
  const costs = [...places].map((cell) => ({ cell, cost: sites.filter(isTaken(cell)).length }));
  return costs.sort((a, b) => a.cost - b.cost)[0]?.cell;
}
