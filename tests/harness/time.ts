import { frames, type Stop, type TimeSource } from '../../src/engine/index.ts';

interface Timer {
  readonly at: number;
  readonly no: number;
  readonly run: () => void;
}

/** Time that a test moves by hand: from one due task to the next, with frames only when something on them is due. */
export class TestTime implements TimeSource {
  #now = Date.UTC(2026, 2, 5, 12);
  #timers: Timer[] = [];
  #count = 0;
  #lastFrame = this.#now;

  now(): number {
    return this.#now;
  }

  after(ms: number, run: () => void): Stop {
    const timer = { at: this.#now + Math.max(ms, 0), no: this.#count++, run };
    this.#timers.push(timer);
    return () => {
      this.#timers = this.#timers.filter((other) => other !== timer);
    };
  }

  async advance(ms: number): Promise<void> {
    const end = this.#now + ms;
    await settle();
    for (;;) {
      const timer = this.#timers.reduce<Timer | undefined>(
        (first, t) => (!first || t.at < first.at || (t.at === first.at && t.no < first.no) ? t : first),
        undefined,
      );
      const frame = Math.max(frames.next, this.#lastFrame + frames.length);
      if (Math.min(timer?.at ?? Number.POSITIVE_INFINITY, frame) > end) break;
      if (timer && timer.at <= frame) {
        this.#now = Math.max(this.#now, timer.at);
        this.#timers = this.#timers.filter((other) => other !== timer);
        timer.run();
      } else {
        this.#now = Math.max(this.#now, frame);
        this.#lastFrame = this.#now;
        frames.tick();
      }
      await settle();
    }
    this.#now = end;
  }
}

/** Lets promises that are due run on. */
const settle = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));
