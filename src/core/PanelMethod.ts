import { DESIGN, type List, type Node, stage, tweens } from '../engine/index.ts';
import { game } from './game.ts';

const SELECTED = '#5ead83';
const UNSELECTED = '#7f5b31';

/** How long the bars at the edges slide. */
const SLIDE_TIME = 100;

/** What the drawing functions of all panels share. */
export class PanelMethod {
  /** The player has chosen one of a list of tabs. */
  static selectTab(list: List, selected: number): void {
    PanelMethod.lightTab(list, selected);
    game.SoundManager.playEffectById(10100);
  }

  /** Lights up one row of a list of tabs. */
  static lightTab(list: List, selected: number): void {
    list.array.forEach((row, index) => {
      const color = index === selected ? SELECTED : UNSELECTED;
      if (row.Tab) row.Tab = { ...(typeof row.Tab === 'string' ? { skin: row.Tab } : row.Tab), color };
      if (row.Name) row.Name = { ...(typeof row.Name === 'string' ? { text: row.Name } : row.Name), color };
    });
    list.refresh();
  }

  /** Puts the bars at the sides where the screen ends, on tablets and desktops too. */
  static spreadUI(panel: Node): void {
    panel.child('LeftUI')?.fill({ x: -aside() });
    panel.child('RightUI')?.fill({ x: DESIGN.width + aside() });
  }

  /**
   * Slides the bars at the edges of a panel in or out; a panel has any of the four.
   * "BottomUI" and "RightUI" have their anchor on their outer edge.
   */
  static showOrHideUI(panel: Node, show: boolean): void {
    slide(panel.child('TopUI'), 'y', 0, -1, show);
    slide(panel.child('BottomUI'), 'y', DESIGN.height, 1, show);
    slide(panel.child('LeftUI'), 'x', 0, -1, show);
    slide(panel.child('RightUI'), 'x', DESIGN.width, 1, show);
  }
}

/** How far the edges of the screen lie beyond those of a phone, up to where one has to search for what stands there. */
export const aside = (): number => Math.min(Math.max((stage.width - DESIGN.width) / 2 - 8, 0), 900);

/** Moves a bar between its place at an edge and one bar's breadth beyond the screen, which may be larger than the panel. */
function slide(bar: Node | undefined, axis: 'x' | 'y', edge: number, outwards: 1 | -1, show: boolean): void {
  if (!bar) return;
  const side = axis === 'x' ? 'width' : 'height';
  const margin = (stage[side] - DESIGN[side]) / 2;
  const place = axis === 'x' ? edge + outwards * aside() : edge;
  const away = edge + outwards * (bar[side] + margin);
  tweens.stop(bar);
  bar[axis] = show ? away : place;
  tweens.to(bar, { [axis]: show ? place : away }, SLIDE_TIME);
}
