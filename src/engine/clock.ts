/** Stops a timer; stopping twice is harmless. */
export type Stop = () => void;

/** Where time comes from: the machine, or a test that moves it by hand. */
export interface TimeSource {
  /** Wall-clock milliseconds. */
  now(): number;
  /** Milliseconds that go on evenly, also when somebody sets the clock; `now` does, where nobody can. */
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

/** The platform's clock and timers. They go on when no frames are drawn; what moves on screen uses `frames`. */
class Clock {
  #source = machine;

  get now(): number {
    return this.#source.now();
  }

  /** Milliseconds since some moment, by which one can tell how much time has passed. */
  get steady(): number {
    return this.#source.steady?.() ?? this.now;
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
