import { readFileSync } from 'node:fs';
import type { Tables } from '../../src/core/tables.gen.ts';
import type { LocationInfo } from '../../src/net/proto.gen.ts';
import {
  type Cell,
  type Corners,
  cellsUnder,
  isSite,
  openLand,
  openPlots,
  nextPlot as plotAfter,
  type Tiles,
  tilesOf,
} from '../../src/rules/ground.ts';
import type { Role } from '../turn/role.ts';
import { find, row, rows } from '../turn/tables.ts';

let tiles: Tiles | undefined;

/** The tiles of the town, read at the first construction. */
function ground(): Tiles {
  tiles ??= tilesOf(JSON.parse(readFileSync('resources/map/hometaild.json', 'utf8')), 'Base');
  return tiles;
}

/** The plot that the player can buy. */
export const nextPlot = ({ terrains }: Role): Tables['TerrainUnlock'] | undefined =>
  plotAfter(rows('TerrainUnlock'), openPlots(terrains));

/** The rectangles on which the player can build. */
const landOf = ({ terrains }: Role): Corners[] => openLand(rows('TerrainUnlock'), openPlots(terrains), 'gridList');

const key = ({ x, y }: Cell): string => `${x},${y}`;

/** Returns a function that checks a place for a building. A moved building may cover its old place. */
function siteFor(role: Role, building_id: number, moved?: number): (place: LocationInfo) => boolean {
  const land = landOf(role);
  const taken = new Set<string>();
  for (const building of role.buildings) {
    // Older towns don't record where their first houses stand.
    const place = building.location ?? find('BuildingInit', building.building_id);
    if (!place || building.building_seq_id === moved) continue;
    for (const cell of cellsUnder(place, row('Building', building.building_id))) taken.add(key(cell));
  }
  const isFree = (cell: Cell) => isSite(cell, ground(), land) && !taken.has(key(cell));
  return (place) => cellsUnder(place, row('Building', building_id)).every(isFree);
}

export const isFree = (role: Role, building_id: number, place: LocationInfo, moved?: number): boolean =>
  siteFor(role, building_id, moved)(place);

/** A free place for a building. Houses from the start stand in rows of four cells, and so do these. */
export function somePlace(role: Role, building_id: number): LocationInfo | undefined {
  const fits = siteFor(role, building_id);
  const cells = landOf(role).flatMap(([x0, y0, x1, y1]) =>
    cellsUnder({ x: x1, y: y1 }, { width: x1 - x0 + 1, height: y1 - y0 + 1 }).reverse(),
  );
  return cells.find((cell) => cell.x % 4 === 2 && cell.y % 4 === 2 && fits(cell)) ?? cells.find(fits);
}
