import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import type { Node } from '../../engine/index.ts';
import { type Shower, startShower } from './starShower.ts';

/** How long a celebration lasts, in milliseconds. */
export const CELEBRATION_TIME = 3000;

/** Stands over a panel for a while, in a shower of stars, and leads back to it. Only a swipe up leaves it earlier. */
export abstract class CelebrationCtrl extends PanelControl {
  protected abstract readonly shower: Shower;

  /** Its time begins anew when the player comes back to it from a panel that stood over it. */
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

  override oneSwipeEvent(direction: Direction, speak = true): void {
    if (direction === Direction.Up) super.oneSwipeEvent(direction, speak);
    else this.refuseSwipe();
  }
}
