import { clock } from './clock.ts';

// biome-ignore lint/suspicious/noExplicitAny: each task has arguments of its own
type Run = (...args: any[]) => void;

interface Task {
  readonly owner: unknown;
  readonly run: Run;
  readonly args: readonly unknown[];
  /** Milliseconds between two runs. Without it the task runs once. */
  readonly period?: number;
  /** Runs in every frame, with the milliseconds since the last one. */
  readonly constant: boolean;
  /** The time at which it needs a frame. */
  due: number;
  last: number;
  live: boolean;
}

/** Length of a frame in milliseconds, at the normal and at the slow rate. */
const FRAME = { fast: 1000 / 60, slow: 1000 / 30 };

/** Milliseconds by which the screen's frames may come too early or too late. */
export const UNSTEADY = 6;

/** The frame timer: tasks by owner and function. Adding a pair again replaces it. The screen calls `tick`. */
class Frames {
  /** Draws half the frames, for players who don't look at them. */
  slow = false;
  /** Every second frame at the normal rate. What is small or far away need not move in it. */
  between = false;
  /** The last frame that was none of those. */
  #full = 0;
  #tasks: Task[] = [];
  #last = 0;

  get length(): number {
    return this.slow ? FRAME.slow : FRAME.fast;
  }

  get count(): number {
    return this.#tasks.length;
  }

  once(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, constant: false, due: clock.now + ms });
  }

  loop(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, period: ms, constant: false, due: clock.now + ms });
  }

  /** Runs in every frame, with the milliseconds since the last one. */
  each(owner: unknown, run: (passed: number) => void): void {
    this.#add({ owner, run, args: [], constant: true, due: clock.now });
  }

  /** Like `each`, for movements: frames out of sight may be left out, but not the one at `end`. */
  animate(owner: unknown, run: (passed: number) => void, end = Number.POSITIVE_INFINITY): void {
    this.#add({ owner, run, args: [], constant: true, due: end });
  }

  clear(owner: unknown, run: Run): void {
    this.#drop((task) => task.owner === owner && task.run === run);
  }

  clearAll(owner: unknown): void {
    this.#drop((task) => task.owner === owner);
  }

  reset(): void {
    this.#drop(() => true);
    this.slow = false;
    this.#last = clock.now;
  }

  /** The time of the next frame that is needed. An earlier one would only move things. */
  get next(): number {
    return this.#tasks.reduce((first, task) => Math.min(first, task.due), Number.POSITIVE_INFINITY);
  }

  tick(): void {
    const now = clock.now;
    // The device's clock has been set back. All tasks wait as long as before.
    if (now < this.#last) for (const task of this.#tasks) this.#shift(task, now - this.#last);
    this.#last = now;
    this.between = now > this.#full && now - this.#full < FRAME.slow - UNSTEADY;
    if (!this.between) this.#full = now;
    const due = this.#tasks.filter((task) => task.constant || task.due <= now).sort((a, b) => a.due - b.due);
    for (const task of due) {
      if (!task.live) continue;
      const passed = now - task.last;
      task.last = now;
      if (task.constant) {
        task.run.call(task.owner, passed);
        continue;
      }
      if (task.period === undefined) this.#drop((other) => other === task);
      // A late frame runs a repeating task once, not once for each period that it missed.
      else task.due += task.period && task.period * (Math.floor((now - task.due) / task.period) + 1);
      task.run.apply(task.owner, task.args as unknown[]);
    }
  }

  #add(task: Omit<Task, 'live' | 'last'>): void {
    this.clear(task.owner, task.run);
    this.#tasks.push({ ...task, last: clock.now, live: true });
  }

  #shift(task: Task, by: number): void {
    task.due += by;
    task.last += by;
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
