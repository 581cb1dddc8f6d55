import type { Tables } from '../src/core/tables.gen.ts';
import type { LocationInfo } from '../src/net/proto.gen.ts';
import type { Role } from './role.ts';
import { find, row, rows } from './tables.ts';

/** The plots that everybody has. */
const firstPlots = [1001, 1002];

const isOpen = ({ terrains }: Role, plot: number): boolean => firstPlots.includes(plot) || terrains.includes(plot);

/** The plot that the player can buy; they open one after the other. */
export const nextPlot = (role: Role): Tables['TerrainUnlock'] | undefined =>
  rows('TerrainUnlock').find(({ id }) => !isOpen(role, id));

/** The fields of a rectangle, as texts to compare. */
const fieldsIn = (left: number, top: number, right: number, bottom: number): string[] => {
  const fields: string[] = [];
  for (let x = left; x <= right; x++) for (let y = top; y <= bottom; y++) fields.push(`${x},${y}`);
  return fields;
};

/** The fields that a building covers. It stands on the last of them. */
function covered(building_id: number, { x, y }: LocationInfo): string[] {
  const { width, height } = row('Building', building_id);
  return fieldsIn(x - width + 1, y - height + 1, x, y);
}

/** Where one can build on the plots that the role has, with nothing there yet but the building that is to be moved. */
function freeFields(role: Role, moved?: number): Set<string> {
  const plots = rows('TerrainUnlock').filter(({ id }) => isOpen(role, id));
  const fields = plots.flatMap(({ gridList }) =>
    gridList.flatMap((_, i) =>
      i % 4 ? [] : fieldsIn(...(gridList.slice(i, i + 4) as [number, number, number, number])),
    ),
  );
  const free = new Set(fields);
  for (const { building_seq_id, building_id, location } of role.buildings) {
    // Those that stood there from the start are sent without a place.
    const place = location ?? find('BuildingInit', building_id);
    if (place && building_seq_id !== moved) for (const field of covered(building_id, place)) free.delete(field);
  }
  return free;
}

/** Whether a building can stand there; one that is moved may cover its own old place. */
export function isFree(role: Role, building_id: number, place: LocationInfo, moved?: number): boolean {
  const free = freeFields(role, moved);
  return covered(building_id, place).every((field) => free.has(field));
}

/** Some place for a building. Houses that were there from the start stand in rows of four fields, and so do these. */
export function somePlace(role: Role, building_id: number): LocationInfo | undefined {
  const free = freeFields(role);
  const places = [...free].map((field) => field.split(',').map(Number)).map(([x = 0, y = 0]) => ({ x, y }));
  const fits = (place: LocationInfo) => covered(building_id, place).every((field) => free.has(field));
  return places.find((place) => place.x % 4 === 2 && place.y % 4 === 2 && fits(place)) ?? places.find(fits);
}
