import { clock, frames, type Node, type Stop } from '../../engine/index.ts';

/** The angle at either end; the middle is 0. */
const END = 90;

/** The movement of a needle. Sounds are requested in advance. */
export interface Swing {
  /** Milliseconds from one end to the other. */
  readonly sweep: number;
  /** Called this many milliseconds before it starts from an end. */
  readonly turns: (isRight: boolean) => void;
  readonly ahead: number;
  /** Called once in each sweep, this many milliseconds before the middle. */
  readonly nears: () => void;
  readonly lead: number;
}

/** Swings over a dial. Its place is computed from the time alone, so that slow frames change nothing. */
export class Needle {
  #swing?: Swing;
  #begun = 0;
  /** Milliseconds since the touch that stopped it, which a busy machine reports late. */
  #late = 0;
  #stops: readonly Stop[] = [];

  constructor(private readonly node: Node) {}

  get swings(): boolean {
    return this.#swing !== undefined;
  }

  get #isRight(): boolean {
    return this.#way <= 2 * END;
  }

  /** The angle that it has passed since it last started from the left. */
  get #way(): number {
    const { sweep } = this.#swing ?? { sweep: 1 };
    return ((2 * END * Math.max(0, clock.steady - this.#late - this.#begun)) / sweep) % (4 * END);
  }

  get angle(): number {
    return (this.#isRight ? this.#way : 4 * END - this.#way) - END;
  }

  start(swing: Swing): void {
    this.#swing = swing;
    this.#begun = clock.steady + swing.ahead;
    this.#late = 0;
    frames.animate(this, () => this.#draw());
    this.#turn(0);
  }

  /** Stops the needle where it was `late` milliseconds ago. Returns its angle from the middle, negative before it. */
  stop(late: number): number {
    this.#late = late;
    this.#draw();
    const past = this.#isRight ? this.angle : -this.angle;
    this.rest();
    return past;
  }

  rest(): void {
    this.#swing = undefined;
    frames.clearAll(this);
    for (const stop of this.#stops) stop();
  }

  reset(): void {
    this.rest();
    this.node.angle = -END;
  }

  #draw(): void {
    this.node.angle = this.angle;
  }

  /** Reports a sweep; the first is 0. */
  #turn(sweep: number): void {
    const swing = this.#swing;
    if (!swing) return;
    const wait = this.#begun + sweep * swing.sweep - clock.steady;
    this.#stops = [
      clock.after(wait + swing.sweep / 2 - swing.lead, swing.nears),
      clock.after(wait + swing.sweep - swing.ahead, () => this.#turn(sweep + 1)),
    ];
    swing.turns(sweep % 2 === 0);
  }
}
