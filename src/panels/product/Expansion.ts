import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Skeleton } from '../../engine/index.ts';
import { fill } from '../shared/fill.ts';

const TASK = 'Product_Expand';
const TIME = 2500;

/** A new line is built on before the eyes of the player, who can do nothing else meanwhile. */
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

  /** Gives the gestures back, also when the panel closes before the end. */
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
