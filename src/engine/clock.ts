/** Stops a timer; stopping twice is harmless. */
export type Stop = () => void;

/** The source of time: the machine, or a test that moves it by hand. */
export interface TimeSource {
  /** Wall-clock milliseconds. */
  now(): number;
  /** Milliseconds that pass evenly, even if the clock is set. Without it `now` counts. */
  steady?(): number;
  after(ms: number, run: () => void): Stop;
}

const machine: TimeSource = {
  now: () => Date.now(),
  steady: () => performance.timeOrigin + performance.now(),
  after(ms, run) {
    const id = setTimeout(run, ms);
    return () => clearTimeout(id);
  },
};

/** The platform's clock and timers, which also run when no frames are drawn. Movements on screen use `frames`. */
class Clock {
  #source = machine;

  get now(): number {
    return this.#source.now();
  }

  /** Milliseconds since any fixed moment, to measure how much time has passed. */
  get steady(): number {
    return this.#source.steady?.() ?? this.now;
  }

  /**
   * Starts a stopwatch, which returns the milliseconds since. It needs both clocks: `now` can be set back, and `steady`
   * stands still while some devices sleep.
   */
  count(): () => number {
    const { now, steady } = this;
    return () => Math.max(this.now - now, this.steady - steady);
  }

  after(ms: number, run: () => void): Stop {
    return this.#source.after(ms, run);
  }

  every(ms: number, run: () => void): Stop {
    let stop: Stop;
    const again = () => {
      stop = this.after(ms, again);
      run();
    };
    stop = this.after(ms, again);
    return () => stop();
  }

  /** Date and time in the device's time zone. */
  date(ms = this.now): Date {
    return new Date(ms);
  }

  use(source: TimeSource = machine): void {
    this.#source = source;
  }
}

export const clock = new Clock();
