import { game } from './core/game.ts';
import { PanelConfig, type PanelKey } from './core/PanelConfig.ts';
import type { PanelControl } from './core/PanelControl.ts';
import { clock, frames, listsOn, stage } from './engine/index.ts';

/** Milliseconds without a touch before anything is made, because that may freeze the picture. */
const REST = 1000;

/** At least one frame, in milliseconds. */
const MOMENT = 40;

/** Milliseconds between two steps, and between checks whether there is anything to do again. */
const STEP = 25;
const LOOK = 1000;

/** The scale and the opacity of a panel that is drawn for preparation only. It costs the graphics card no pixels. */
const TINY = 0.01;
const CLEAR = 0.001;

/** Draws a panel for a moment, while it is invisible and takes no touches. */
function rehearse(ctrl: PanelControl): void {
  const { panel } = ctrl;
  ctrl.rehearse();
  Object.assign(panel, { alpha: CLEAR, mouseEnabled: false, visible: true });
  panel.scale.set(TINY);
  frames.once(MOMENT, panel, () => {
    Object.assign(panel, { alpha: 1, mouseEnabled: true, visible: ctrl.isOpen });
    panel.scale.set(1);
  });
}

const missing = (): PanelKey[] =>
  (Object.keys(PanelConfig) as PanelKey[]).filter((key) => !game.PanelManager.getPanelCtrl(key));

/** Makes the missing panels with the cells of their lists, in steps as small as possible. */
function* steps(): Generator<unknown> {
  for (const key of missing()) {
    const ctrl = game.PanelManager.prepare(key);
    yield;
    if (!ctrl?.panel || ctrl.panel.visible) continue;
    for (const list of listsOn(ctrl.panel)) while (!list.destroyed && list.stock()) yield;
    if (ctrl.panel) rehearse(ctrl);
    yield;
  }
}

/**
 * The first opening of a panel takes a slow phone many times longer than the second. So panels are made, filled and
 * drawn while the player only looks at the town.
 */
export function makeAhead(): void {
  let work = steps();
  const isCalm = () =>
    clock.now - stage.touched >= REST && game.PanelManager.curCtrl?.name === 'MainUI' && !game.Main.loading.visible;
  const go = () => {
    const calm = isCalm();
    const isDone = calm && work.next().done;
    // Panels with large pictures go again soon, and all of them when the player logs out.
    if (isDone) work = steps();
    clock.after(calm && !isDone ? STEP : LOOK, go);
  };
  go();
}
