import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import type { Node } from '../../engine/index.ts';
import { type Shower, startShower } from './starShower.ts';

/** Milliseconds that a celebration lasts. */
export const CELEBRATION_TIME = 3000;

/** Covers a panel for a while with a shower of stars, and closes. Only a swipe up closes it earlier. */
export abstract class CelebrationCtrl extends PanelControl {
  protected abstract readonly shower: Shower;
  protected override readonly deadEnds = [Direction.Down, Direction.Left, Direction.Right];

  /** The time begins anew when a panel over the celebration closes. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    this.#stop();
    game.TimerManager.addTimeout(this.#ending, CELEBRATION_TIME, () => this.#end());
    startShower(this.panel.find(`${this.name}.StarBox`) as Node, this.shower);
  }

  override onClose(): void {
    super.onClose();
    this.#stop();
  }

  get #ending(): string {
    return `${this.name}_End`;
  }

  #stop(): void {
    game.TimerManager.removeTask(this.#ending);
    game.TimerManager.removeTask(this.shower.task);
  }

  /** The player may be in another panel by now. */
  #end(): void {
    if (game.PanelManager.curCtrl === this) game.PanelManager.closePanelAndOpenParent(this);
  }
}
