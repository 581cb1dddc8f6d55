import { clock, frames, type Node, type Stop } from '../../engine/index.ts';

/** The angle at either end; upright is 0. */
const END = 90;

/** How a needle swings. What is to be heard is told ahead of time. */
export interface Swing {
  /** From one end to the other, in milliseconds. */
  readonly sweep: number;
  /** It starts from one end: told so much earlier. */
  readonly turns: (isRight: boolean) => void;
  readonly ahead: number;
  /** It comes to the middle: told once a sweep, so much earlier. */
  readonly nears: () => void;
  readonly lead: number;
}

/** Swings over a dial, to and fro. Its place follows from the time alone, so that slow frames change nothing. */
export class Needle {
  #swing?: Swing;
  #begun = 0;
  #stops: readonly Stop[] = [];

  constructor(private readonly node: Node) {}

  get swings(): boolean {
    return this.#swing !== undefined;
  }

  get #isRight(): boolean {
    return this.#way <= 2 * END;
  }

  /** What it has come since it last started from the left, in degrees. */
  get #way(): number {
    const { sweep } = this.#swing ?? { sweep: 1 };
    return ((2 * END * Math.max(0, clock.steady - this.#begun)) / sweep) % (4 * END);
  }

  get angle(): number {
    return (this.#isRight ? this.#way : 4 * END - this.#way) - END;
  }

  start(swing: Swing): void {
    this.#swing = swing;
    this.#begun = clock.steady + swing.ahead;
    frames.animate(this, () => this.#draw());
    this.#turn(0);
  }

  /** Answers how far it is past upright; negative when it isn't there yet. */
  stop(): number {
    this.#draw();
    const past = this.#isRight ? this.angle : -this.angle;
    this.rest();
    return past;
  }

  /** It stays where it is. */
  rest(): void {
    this.#swing = undefined;
    frames.clearAll(this);
    for (const stop of this.#stops) stop();
  }

  /** Goes to its first place. */
  reset(): void {
    this.rest();
    this.node.angle = -END;
  }

  #draw(): void {
    this.node.angle = this.angle;
  }

  /** Tells of a sweep; the first is 0. */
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
