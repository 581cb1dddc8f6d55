import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { fill } from '../../core/PanelMethod.ts';
import type { Skeleton } from '../../engine/index.ts';

const TASK = 'Product_Expand';
const TIME = 2500;

/** Shows how a new line is built. Meanwhile input is locked. */
export class Expansion {
  constructor(private readonly ctrl: PanelControl) {}

  play(done: () => void): void {
    game.Utilities.lockOperation(true);
    game.SoundManager.playEffectById(10177);
    this.#show(true);
    (this.ctrl.panel.find('ExpandAnimation') as Skeleton).play('Idle', false);
    game.TimerManager.addTimeout(TASK, TIME, () => {
      this.end();
      done();
    });
  }

  /** Unlocks the input, also when the panel closes early. */
  end(): void {
    if (!game.TimerManager.hasTask(TASK)) return;
    game.TimerManager.removeTask(TASK);
    this.#show(false);
    game.Utilities.lockOperation(false);
  }

  #show(visible: boolean): void {
    fill(this.ctrl.panel, { AnimBg: { visible, zOrder: 40 }, ExpandAnimation: { visible, zOrder: 41 } });
  }
}
