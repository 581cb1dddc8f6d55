import { since } from '../../core/since.ts';
import { clock, frames, type Node, type Stop } from '../../engine/index.ts';

/** The angle at either end; upright is 0. */
const END = 90;

/** How a needle swings. */
export interface Swing {
  /** From one end to the other, in milliseconds. */
  readonly sweep: number;
  /** The needle starts from one end. */
  readonly turns: (isRight: boolean) => void;
  /** It comes near the field that reaches from upright to this angle on both sides: told once a sweep, so much earlier. */
  readonly field: number;
  readonly ahead: number;
  readonly nears: () => void;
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
    return ((2 * END * since(this.#begun)) / sweep) % (4 * END);
  }

  get angle(): number {
    return (this.#isRight ? this.#way : 4 * END - this.#way) - END;
  }

  start(swing: Swing): void {
    this.#swing = swing;
    this.#begun = clock.now;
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

  /** Begins a sweep; the first is 0. */
  #turn(sweep: number): void {
    const swing = this.#swing;
    if (!swing) return;
    const start = this.#begun + sweep * swing.sweep;
    const enters = start + ((END - swing.field) / (2 * END)) * swing.sweep;
    this.#stops = [
      clock.after(enters - swing.ahead - clock.now, swing.nears),
      clock.after(start + swing.sweep - clock.now, () => this.#turn(sweep + 1)),
    ];
    swing.turns(sweep % 2 === 0);
  }
}
