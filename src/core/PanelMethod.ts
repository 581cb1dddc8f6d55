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

/** Moves a bar between its place and one bar's breadth beyond the screen, which may be larger than the panel. */
function slide(bar: Node | undefined, axis: 'x' | 'y', place: number, outwards: 1 | -1, show: boolean): void {
  if (!bar) return;
  const side = axis === 'x' ? 'width' : 'height';
  const margin = (stage[side] - DESIGN[side]) / 2;
  const away = place + outwards * (bar[side] + margin);
  tweens.stop(bar);
  bar[axis] = show ? away : place;
  tweens.to(bar, { [axis]: show ? place : away }, SLIDE_TIME);
}
