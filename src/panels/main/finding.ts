import { listRow, type Node } from '../../engine/index.ts';
import { buildingOf, visitorOf } from './onMap.ts';
import { type Way, ways, wayToButton } from './ways.ts';

/** A building stands on its front corner; this is the part of it that is framed. */
export const FACADE = { x: -100, y: -200, width: 200, height: 200 } as const;

/** Buttons outside lists. Each has an entry of its name in the first spoken list. */
const single = ['OpenChatBtn', 'OpenRoleBtn', 'TaskBtn', 'BigIndex', 'BuildingListBtn'];

/** The way to the entry that belongs to something on the screen. */
export function findOnScreen(node: Node): Way | undefined {
  const { name } = node;
  const building = buildingOf(node);
  if (building) return ways.building(building.id);
  if (visitorOf(node)) return ways.visitors;
  if (name.startsWith('TerrainUnlockButton')) return ways.land;
  if (single.includes(name)) return [{ name }];
  const [, list] = /^Button_(List_\d)$/.exec(name) ?? [];
  const row = listRow(node);
  return list && row ? wayToButton(list, row.record.data) : undefined;
}
