import { DESIGN, type List, type Node, type NodeSpec, stage, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import { Sound } from './named.gen.ts';
import type { PathIn } from './screens.ts';

type FieldsOf<Spec> = Spec extends NodeSpec ? Omit<Spec, 'type' | 'nodes'> : never;

/** A text, a picture's address, the records of a list, or fields of the node. */
export type Value = string | number | readonly object[] | FieldsOf<NodeSpec>;

/**
 * Shows values in the nodes at these paths: `fill(box, { 'Title.Label': name, Confirm: { label: yes } })`. A cell of a
 * list may be out of sight, and is drawn when it comes.
 */
export function fill<Box extends Node, Given extends { readonly [Path in PathIn<Box>]?: Value }>(
  root: Box | undefined,
  values: { readonly [Path in keyof Given]: Value },
): void {
  for (const [path, value] of Object.entries(values)) (root as Node | undefined)?.find(path)?.fill(value);
}

/** Says that a list has nothing to show, and why; without words the list has something. For `fill`. */
export const nothing = (path: string, words: string) => ({
  [path]: { visible: !!words },
  [`${path}.Label`]: words,
});

/** The room below the last part of a dialog. */
const EDGE = 40;

/** Makes a dialog as high as its list, with `more` room below it. */
export function snug(dialog: Node, name: string, more = 0): void {
  const list = dialog.find(name);
  if (list) dialog.height = list.y + list.height + more + EDGE;
}

/** Puts the second list at the end of the first one, whose width depends on its content. */
export function inOneRow(box: Node, first: string, second: string, gap: number): void {
  const { x, width } = box.find(first) as Node;
  (box.find(second) as Node).x = x + width + gap;
}

const SELECTED = '#5ead83';
const UNSELECTED = '#7f5b31';

/** Milliseconds that the bars at the edges take to slide. */
export const SLIDE_TIME = 100;

/** Drawing functions for all panels. */
export class PanelMethod {
  /** The player has chosen one of a list of tabs. */
  static selectTab(list: List, selected: number): void {
    PanelMethod.lightTab(list, selected, true);
  }

  /** Shows the tabs of a panel in "List_1", with one lit up. */
  static drawTabs(root: Node, tabs: readonly object[], selected: number): void {
    const list = root.find('List_1') as List;
    list.array = tabs;
    PanelMethod.lightTab(list, selected);
  }

  /** Lights up one row of a list of tabs. It sounds when the player comes to it, not when news draw it again. */
  static lightTab(list: List, selected: number, sounds = game.PanelManager.isOpening): void {
    // A tab without others is only a heading.
    const hasPlates = list.array.length > 1 && list.cellAt(0)?.child('Lit');
    list.array.forEach((row, index) => {
      const color = index === selected ? SELECTED : UNSELECTED;
      if (hasPlates) row.Lit = { visible: index === selected };
      if (row.Tab) row.Tab = { ...(typeof row.Tab === 'string' ? { skin: row.Tab } : row.Tab), color };
      if (row.Name) row.Name = { ...(typeof row.Name === 'string' ? { text: row.Name } : row.Name), color };
    });
    list.refresh();
    if (sounds) game.SoundManager.playEffectById(Sound.tab);
  }

  /** Puts the bars at the edges of the screen, which may be wider than the panel; hidden bars lie beyond them. */
  static spreadUI(panel: Node, isShown = true): void {
    for (const { bar, axis, place, away } of barsOf(panel)) {
      tweens.stop(bar);
      bar[axis] = isShown ? place : away;
    }
  }

  /** Slides the bars at the edges of a panel in or out. */
  static showOrHideUI(panel: Node, show: boolean): void {
    for (const { bar, axis, place, away } of barsOf(panel)) {
      tweens.stop(bar);
      bar[axis] = show ? away : place;
      tweens.to(bar, { [axis]: show ? place : away }, SLIDE_TIME);
    }
  }
}

/** How far bars stand apart on wide screens. There is a limit, so that they are still found. */
export const aside = (): number => Math.min(Math.max((stage.width - DESIGN.width) / 2 - 8, 0), 900);

/** The edges of a panel that may have bars. "BottomUI" and "RightUI" have their anchor on their outer edge. */
const edges = [
  { name: 'TopUI', axis: 'y', edge: 0, outwards: -1 },
  { name: 'BottomUI', axis: 'y', edge: DESIGN.height, outwards: 1 },
  { name: 'LeftUI', axis: 'x', edge: 0, outwards: -1 },
  { name: 'RightUI', axis: 'x', edge: DESIGN.width, outwards: 1 },
] as const;

/** The bars of a panel with their places, and the places where they are hidden. */
const barsOf = (panel: Node) =>
  edges.flatMap(({ name, axis, edge, outwards }) => {
    const bar = panel.child(name);
    if (!bar) return [];
    const side = axis === 'x' ? 'width' : 'height';
    const margin = (stage[side] - DESIGN[side]) / 2;
    const place = axis === 'x' ? edge + outwards * aside() : edge;
    return [{ bar, axis, place, away: edge + outwards * (bar[side] + margin) }];
  });
