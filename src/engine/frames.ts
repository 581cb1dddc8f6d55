import { clock } from './clock.ts';

// biome-ignore lint/suspicious/noExplicitAny: each task has arguments of its own
type Run = (...args: any[]) => void;

interface Task {
  readonly owner: unknown;
  readonly run: Run;
  readonly args: unknown[];
  /** Milliseconds between two runs; 0 is every frame; none runs once. */
  readonly period?: number;
  due: number;
  live: boolean;
}

/** Length of a frame in milliseconds, at the normal and at the slow rate. */
const FRAME = { fast: 1000 / 60, slow: 1000 / 30 };

/**
 * The frame timer: tasks by owner and function, run in the frame in which they are due.
 * Arming a pair again replaces it. Whoever draws (a screen, or a test's clock) calls `tick`.
 */
class Frames {
  /** Half the frames are enough for a player who does not look at them. */
  slow = false;
  #tasks: Task[] = [];
  #last = 0;

  get length(): number {
    return this.slow ? FRAME.slow : FRAME.fast;
  }

  /** How many tasks wait. */
  get count(): number {
    return this.#tasks.length;
  }

  once(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, due: clock.now + ms, live: true });
  }

  loop(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, period: ms, due: clock.now + ms, live: true });
  }

  /** Runs in every frame, with the milliseconds since the last one. */
  each(owner: unknown, run: (passed: number) => void): void {
    this.loop(0, owner, run);
  }

  clear(owner: unknown, run: Run): void {
    this.#drop((task) => task.owner === owner && task.run === run);
  }

  clearAll(owner: unknown): void {
    this.#drop((task) => task.owner === owner);
  }

  has(owner: unknown, run: Run): boolean {
    return this.#tasks.some((task) => task.owner === owner && task.run === run);
  }

  reset(): void {
    this.#drop(() => true);
    this.slow = false;
    this.#last = clock.now;
  }

  /** When the next task is due; a frame before that would do nothing. */
  get next(): number {
    return this.#tasks.reduce((first, task) => Math.min(first, task.due), Number.POSITIVE_INFINITY);
  }

  tick(): void {
    const now = clock.now;
    const passed = now - this.#last;
    this.#last = now;
    const due = this.#tasks.filter((task) => task.due <= now).sort((a, b) => a.due - b.due);
    for (const task of due) {
      if (!task.live) continue;
      if (task.period === undefined) this.#drop((other) => other === task);
      else if (task.period === 0) task.due = now;
      // A late frame runs a repeating task once, not once for each period that it missed.
      else task.due += task.period * (Math.floor((now - task.due) / task.period) + 1);
      if (task.period === 0) task.run.call(task.owner, passed);
      else task.run.apply(task.owner, task.args);
    }
  }

  #add(task: Task): void {
    this.clear(task.owner, task.run);
    this.#tasks.push(task);
  }

  #drop(gone: (task: Task) => boolean): void {
    this.#tasks = this.#tasks.filter((task) => {
      if (!gone(task)) return true;
      task.live = false;
      return false;
    });
  }
}

export const frames = new Frames();
