import type { List, Node } from '../engine/index.ts';
import type { PanelKey } from './PanelConfig.ts';
import type { Screens } from './screens.gen.ts';

/** A path that is put together as the game runs, so nobody can check it before. */
type Made<Path extends string> = Record<never, 1> extends Record<Path, 1> ? Path : never;

/** A node whose contents are known, by their paths from there. */
export interface In<Parts> extends Node {
  find<Path extends string>(path: Made<Path>): Node | undefined;
  find<Path extends keyof Parts & string>(path: Path): Parts[Path];
}

/** A list of which is known what stands in its cells. */
export interface ListOf<Cell extends Node> extends List {
  cellAt(index: number): Cell | undefined;
  render?(cell: Cell, index: number): void;
}

/** A cell of the list at this path of a panel. */
export type CellOf<Key extends keyof Screens, Path extends keyof Screens[Key]> =
  Screens[Key][Path] extends ListOf<infer Cell> ? Cell : never;

/** The root node of a panel with all that its prefab puts there; for several panels, what they have in common. */
export type RootOf<Key extends PanelKey> = PanelKey extends Key ? Node : In<Screens[Key]>;

/** The paths of the contents of a node; any, if they aren't known. */
export type PathIn<Box> = Box extends In<infer Parts> ? (unknown extends Parts ? string : keyof Parts) : string;
