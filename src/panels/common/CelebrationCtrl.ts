import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { PanelKey } from '../../core/PanelConfig.ts';
import { PanelControl } from '../../core/PanelControl.ts';
import { type Node, random } from '../../engine/index.ts';
import { throwStar } from '../shared/starRain.ts';

/** Milliseconds that a celebration lasts. */
export const CELEBRATION_TIME = 3000;

const TURN = 2 * Math.PI;

interface Shower {
  readonly task: string;
  /** Milliseconds between two stars. */
  readonly every: number;
  /** The number of stars at the start. */
  readonly first: number;
  /** The flight of the stars in a box. Direction and length are random within these limits. */
  readonly flight: (box: Node) => {
    readonly x: number;
    readonly y: number;
    /** The first possible direction, clockwise from the right, up to a full turn. */
    readonly from: number;
    /** The longest way. */
    readonly reach: number;
    readonly ms: number;
  };
}

/** Covers a panel for a while with a shower of stars, and closes. Only a swipe up closes it earlier. */
export abstract class CelebrationCtrl<Key extends PanelKey> extends PanelControl<Key> {
  protected abstract readonly shower: Shower;
  protected override readonly deadEnds = [Direction.Down, Direction.Left, Direction.Right];

  /** The time begins anew when a panel over the celebration closes. */
  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    const { task, every, first } = this.shower;
    game.TimerManager.addTimeout(this.own(`${this.name}_End`), CELEBRATION_TIME, () => this.back());
    for (let i = 0; i < first; i++) this.#throwStar();
    game.TimerManager.addInterval(this.own(task), every, () => this.#throwStar());
  }

  /** News would ask for gestures that it refuses. */
  override get isSteady(): boolean {
    return true;
  }

  #throwStar(): void {
    const box = (this.panel as Node).find(`${this.name}.StarBox`) as Node;
    const { x, y, from, reach, ms } = this.shower.flight(box);
    const angle = from + random() * (TURN - from);
    const way = random() * reach;
    const end = { x: x + way * Math.cos(angle), y: y + way * Math.sin(angle), alpha: 1 };
    throwStar(box, { anchorX: 0.5, anchorY: 0.5, x, y }, [
      [end, ms],
      [{ alpha: 0 }, ms / 4],
    ]);
  }
}
