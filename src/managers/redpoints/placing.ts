import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { listRow, Node } from '../../engine/index.ts';
import { cellPlaces } from './cellPlaces.ts';
import type { DotOptions, Place } from './dots.ts';
import { due, waitingIn } from './news.ts';
import { panelPlaces } from './panelPlaces.ts';

type Panel = Pick<PanelControl, 'name' | 'panel'>;

/** The node at a path below another. Not every panel has all of them at all times. */
const at = (node: Node, path: string): Node | undefined =>
  path.split('.').reduce<Node | undefined>((found, name) => found?.child(name), node);

/**
 * The key of a cell's dot names its slot, since a cell that scrolls away comes back with another row.
 * In a list within a cell of another list, that one's slot belongs to it.
 */
function slot(root: string, cell: Node): string {
  const list = cell.parentNode;
  const outer = list && listRow(list)?.cell;
  return `${outer ? slot(root, outer) : root}_${list?.name}_${list?.nodes.indexOf(cell)}`;
}

/** The last name of a path is enough where no other node with a dot has it. */
const nameOf = (path: string): string => path.slice(path.lastIndexOf('.') + 1);

function show(place: string, due: boolean, node: Node | undefined, look?: DotOptions): void {
  if (due && node) game.RedPointManager.addRedPoint(place, node, look);
  else game.RedPointManager.removeRedPoint(place);
}

/** The places that a rule names; where nothing is finished and waits, the dot is a quiet one. */
function placesBy(rule: () => readonly Place[]): readonly Place[] {
  const places = rule();
  if (!places.some(({ due }) => due)) return places;
  const waiting = waitingIn(rule);
  return places.map((place, i) => ({ ...place, look: { ...place.look, isQuiet: !waiting[i]?.due } }));
}

function inCell({ name, panel }: Panel, cell: Node): void {
  const row = { index: listRow(cell)?.index, ...cell.dataSource };
  const places = placesBy(() => {
    const found = cellPlaces[name]?.[cell.parentNode?.name ?? '']?.(row.data ?? row, row) ?? [];
    return typeof found === 'boolean' ? [{ due: found }] : found;
  });
  for (const { due, on, key, look } of places) {
    const place = slot(panel.name, cell) + (key ? `_${key}` : '');
    // It may sit where the picture of another row ends.
    game.RedPointManager.removeRedPoint(place);
    show(place, due, on ? at(cell, on) : cell, look);
  }
}

function onPanel({ name, panel }: Panel, shown: unknown): void {
  for (const { due, on = '', key = nameOf(on), look } of placesBy(() => panelPlaces[name]?.(shown as never) ?? []))
    show(`${panel.name}_${key}`, due, at(panel, on), look);
  if (name === 'MainUI') inTown();
}

/** The main screen lies over the town. */
function inTown(): void {
  const button = game.BuildingManager.getUtil('Home')?.getUnlockButton();
  if (button) show('TerrainUnlockButton', due(28), button, { isQuiet: true });
  game.BuildingManager.updateOrderState();
  game.BuildingManager.updateSchoolState();
}

/** Brings the dots up to date: of a cell that has just been drawn, or else of the panel with what it shows. */
export function handleRedPoint(ctrl: Panel, about?: unknown): void {
  if (!(about instanceof Node)) onPanel(ctrl, about);
  else if (about.dataSource) inCell(ctrl, about);
  else onPanel(ctrl, undefined);
}
