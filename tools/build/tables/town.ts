import home from '../../../content/map/home.ts';
import { DECORATION, PRODUCTION } from '../../../src/rules/buildingKinds.ts';
import {
  type Cell,
  type Corners,
  cellsUnder,
  type Footprint,
  isGround,
  liesIn,
  rectangles,
} from '../../../src/rules/ground.ts';
import type { Report } from './faults.ts';
import { isEmpty } from './reach.ts';
import type { Tables } from './read.ts';

/** Finds buildings that have no place in the town, or no levels. */
export function checkTown(tables: Tables, report: Report): void {
  const rows = (table: string) => [...(tables.get(table)?.rows ?? [])];
  const numbers = (value: unknown) => (Array.isArray(value) ? value.map(Number) : []);
  const plots = rows('TerrainUnlock').map(([, { place, values }]) => ({
    place,
    land: rectangles(numbers(values.gridList)),
    buildings: numbers(values.buildingList),
    at: numbers(values.positionList),
  }));
  const everywhere = plots.flatMap(({ land }) => land);

  const levelled = new Set(rows('BuildingLevel').map(([id]) => id.slice(0, -3)));
  const sizes = new Map<number, Footprint>();
  for (const [id, { place, values }] of rows('Building')) {
    const [width, height] = [Number(values.width), Number(values.height)];
    // Cells that can't be read have been reported already.
    if (!width || !height) continue;
    if (everywhere.some(([x0, y0, x1, y1]) => width <= x1 - x0 + 1 && height <= y1 - y0 + 1))
      sizes.set(Number(id), { width, height });
    else report(place, 'width', `no plot of the town has room for ${width} × ${height} cells`);
    if (values.type !== DECORATION && !levelled.has(id))
      report(place, 'id', `BuildingLevel has no row ${id}001, its first level`);
    if (values.unlock && isEmpty(values.careerId)) report(place, 'careerId', 'is empty, so nobody can build it');
    for (const list of values.type === PRODUCTION ? ['produceLineList', 'productList'] : [])
      if (isEmpty(values[list])) report(place, list, 'is empty, but a building of type 1 must make something');
  }
  for (const [id, { place, values }] of rows('BuildingLevel'))
    if (tables.get('BuildingLevel')?.rows.has(`${Number(id) + 1}`) && isEmpty(values.costType))
      report(place, 'costType', 'is empty, so the next level is free');

  const taken = new Map<string, number>();
  function put(place: string, column: string, building: number, at: Cell, land: readonly Corners[]): void {
    const cells = cellsUnder(at, sizes.get(building) ?? { width: 0, height: 0 });
    const isLand = (cell: Cell) => isGround(home.Base.tile(cell.x, cell.y)) && liesIn(cell, land);
    const other = cells.map(({ x, y }) => taken.get(`${x},${y}`)).find(Boolean);
    if (!cells.every(isLand)) report(place, column, `building ${building} at ${at.x},${at.y} reaches beyond the land`);
    else if (other) report(place, column, `building ${building} at ${at.x},${at.y} overlaps building ${other}`);
    for (const { x, y } of cells) taken.set(`${x},${y}`, building);
  }
  for (const [id, { place, values }] of rows('BuildingInit'))
    put(place, 'x', Number(id), { x: Number(values.x), y: Number(values.y) }, everywhere);
  for (const { place, land, buildings, at } of plots)
    for (const [i, building] of buildings.entries())
      put(place, 'positionList', building, { x: at[2 * i] ?? 0, y: at[2 * i + 1] ?? 0 }, land);
}
