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
    game.TimerManager.addTimeout(this.own(`${this.name}_End`), CELEBRATION_TIME, () => this.back());
    this.own(this.shower.task);
    startShower(this.panel.find(`${this.name}.StarBox`) as Node, this.shower);
  }
}
