import { frames, type Stop, stage, type TimeSource } from '../../src/engine/index.ts';

// In milliseconds.
export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

interface Timer {
  at: number;
  readonly no: number;
  readonly run: () => void;
}

/**
 * Time that a test moves by hand, for client and server: from one due task to the next, with promises settling in
 * between. Frames come only when something in them is due, or when the test may look at movements.
 */
export class TestTime implements TimeSource {
  #now: number;
  #timers: Timer[] = [];
  #count = 0;
  #lastFrame: number;
  /** Milliseconds that pass with each look at the clock, as code takes time on a real machine. */
  pace = 0;
  /** The number of steps after which the test ends. */
  patience = Number.POSITIVE_INFINITY;
  /** The milliseconds that have passed in this way. */
  #worked = 0;
  /** The milliseconds by which the clock was set on. */
  #ahead = 0;
  /** Another test has its own time now. A test that waits in vain would go on beside it, and never end. */
  isOver = false;

  constructor(start = Date.UTC(2026, 2, 5, 12)) {
    this.#now = start;
    this.#lastFrame = start;
  }

  now(): number {
    const now = this.#now;
    this.#now += this.pace;
    this.#worked += this.pace;
    return now;
  }

  /** A look at it takes no time, because most code looks at both clocks at once. */
  steady(): number {
    return this.#now - this.#ahead;
  }

  /** Sets the clock on. No time passes. */
  setOn(ms: number): void {
    this.#ahead += ms;
    this.#now += ms;
    for (const timer of this.#timers) timer.at += ms;
  }

  after(ms: number, run: () => void): Stop {
    const timer = { at: this.#now + Math.max(ms, 0), no: this.#count++, run };
    this.#timers.push(timer);
    return () => {
      this.#timers = this.#timers.filter((other) => other !== timer);
    };
  }

  /** The number of platform timers. */
  get waiting(): number {
    return this.#timers.length;
  }

  async advance(ms: number): Promise<void> {
    if (--this.patience < 0) throw new Error('The test waits in vain');
    // The time that code takes is added.
    const begin = this.#now - this.#worked;
    await settle();
    for (;;) {
      if (this.isOver) throw new Error('This time is over');
      const end = begin + this.#worked + ms;
      const timer = this.#first();
      const frame = this.#nextFrame();
      const next = Math.min(timer?.at ?? Number.POSITIVE_INFINITY, frame);
      if (next > end) break;
      this.#now = Math.max(this.#now, next);
      if (timer && timer.at <= frame) {
        this.#timers = this.#timers.filter((other) => other !== timer);
        this.#look();
        timer.run();
      } else this.#frame();
      await settle();
    }
    this.#now = Math.max(this.#now, begin + this.#worked + ms);
    this.#look();
  }

  /** The machine is busy for this many milliseconds, and tasks that are due run late. */
  stall(ms: number): void {
    this.#now += ms;
    for (const timer of this.#timers.filter(({ at }) => at <= this.#now)) {
      // An earlier one may have stopped it.
      if (!this.#timers.includes(timer)) continue;
      this.#timers = this.#timers.filter((other) => other !== timer);
      timer.run();
    }
  }

  /** A task that is due at a moment gets its frame exactly then, even shortly after the last one. */
  #nextFrame(): number {
    const { next, length } = frames;
    return next > this.#now ? next : Math.max(next, this.#lastFrame + length);
  }

  #first(): Timer | undefined {
    let first = this.#timers[0];
    for (const timer of this.#timers)
      if (first && (timer.at < first.at || (timer.at === first.at && timer.no < first.no))) first = timer;
    return first;
  }

  /** Updates everything that moves, as the last frame on a screen would. */
  #look(): void {
    if (this.#now - this.#lastFrame >= frames.length) draw();
  }

  #frame(): void {
    this.#lastFrame = this.#now;
    draw();
  }
}

function draw(): void {
  frames.tick();
  stage.raise('draw');
}

/** Lets promises that are due run on. */
const settle = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));
