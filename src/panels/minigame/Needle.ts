import { clock, frames, type Node, type Stop } from '../../engine/index.ts';

/** The angle at either end; the middle is 0. */
const END = 90;

/**
 * What a frame draws is seen when the next one begins, until the one after that. So the needle is drawn where it will be
 * by then, this many frames ahead. Otherwise players on slow phones would see it too late.
 */
const AHEAD = 1.5;

/** The movement of a needle. Sounds are requested in advance. */
export interface Swing {
  /** Milliseconds from one end to the other. */
  readonly sweep: number;
  /** Called this many milliseconds before it starts from an end. */
  readonly turns: (isRight: boolean) => void;
  readonly ahead: number;
  /** Called once in each sweep, this many milliseconds before the middle, with the time at which that is due. */
  readonly nears: (due: number) => void;
  readonly lead: number;
}

/** Swings over a dial. Its place is computed from the time alone, so that slow frames change nothing. */
export class Needle {
  #swing?: Swing;
  #begun = 0;
  /** Milliseconds since the touch that stopped it, which a busy machine reports late; below 0, until it will be seen. */
  #late = 0;
  /** The usual length of a frame in milliseconds. A single long one must not make the needle jump. */
  #frame = 0;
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
    frames.animate(this, (passed) => {
      this.#frame += (passed - this.#frame) / 4;
      this.#late = -AHEAD * this.#frame;
      this.#draw();
    });
    this.#turn(0);
  }

  /**
   * Stops the needle where it was this many milliseconds ago. Of several times, the one with the needle closest to the
   * middle counts. Returns its angle from the middle, negative before it.
   */
  stop(...lates: readonly number[]): number {
    const pastAt = (late: number) => {
      this.#late = late;
      return this.#isRight ? this.angle : -this.angle;
    };
    const past = pastAt(lates.reduce((a, b) => (Math.abs(pastAt(b)) < Math.abs(pastAt(a)) ? b : a)));
    this.#draw();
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
    const start = this.#begun + sweep * swing.sweep;
    const due = start + swing.sweep / 2 - swing.lead;
    const { steady } = clock;
    this.#stops = [
      clock.after(due - steady, () => swing.nears(due)),
      clock.after(start + swing.sweep - swing.ahead - steady, () => this.#turn(sweep + 1)),
    ];
    swing.turns(sweep % 2 === 0);
  }
}
