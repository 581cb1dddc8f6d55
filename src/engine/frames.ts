import { clock } from './clock.ts';

// biome-ignore lint/suspicious/noExplicitAny: each task has arguments of its own
type Run = (...args: any[]) => unknown;

interface Task {
  readonly owner: unknown;
  readonly run: Run;
  readonly args: readonly unknown[];
  /** Milliseconds between two runs. Without it the task runs once. */
  readonly period?: number;
  /** A movement runs in every frame, or in every second one, with the milliseconds since its last run. */
  readonly every?: 1 | 2;
  /** The time at which it needs a frame. */
  due: number;
  last: number;
  /** A figure out of sight rests until then. */
  wakes: number;
  live: boolean;
}

/** Length of a frame in milliseconds, at the normal and at the slow rate. */
const FRAME = { fast: 1000 / 60, slow: 1000 / 30 };

/** Milliseconds by which the screen's frames may come too early or too late. */
export const UNSTEADY = 6;

/** How often to check whether a figure has come into sight, in milliseconds. */
const REST = 200;

/** The frame timer: tasks by owner and function. Adding a pair again replaces it. The screen calls `tick`. */
class Frames {
  /** Draws half the frames, for players who don't look at them. */
  slow = false;
  readonly #tasks = new Set<Task>();
  /** The same by owner. Each node that ends asks for its own. */
  readonly #owned = new Map<unknown, readonly Task[]>();
  /** Whether what follows holds for the present tasks. */
  #isSorted = false;
  /** The movements among them, and those that run in every frame. */
  #moving: readonly Task[] = [];
  #quick: readonly Task[] = [];
  /** The time of the next frame that is needed. */
  #next = Number.POSITIVE_INFINITY;
  #last = 0;
  /** The last frame in which everything moved. */
  #full = 0;

  get length(): number {
    return this.slow ? FRAME.slow : FRAME.fast;
  }

  /** Milliseconds for which no frame is needed, as figures leave out every second one. */
  get pause(): number {
    this.#sort();
    return this.#quick.length || this.#next < clock.now + FRAME.slow ? 0 : FRAME.slow - UNSTEADY;
  }

  get count(): number {
    return this.#tasks.size;
  }

  once(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, due: clock.now + ms });
  }

  loop(ms: number, owner: unknown, run: Run, ...args: unknown[]): void {
    this.#add({ owner, run, args, period: ms, due: clock.now + ms });
  }

  /** Runs in every frame, with the milliseconds since the last one. */
  each(owner: unknown, run: (passed: number) => void): void {
    this.#add({ owner, run, args: [], every: 1, due: clock.now });
  }

  /** Like `each`, for movements: frames out of sight may be left out, but not the one at `end`. */
  animate(owner: unknown, run: (passed: number) => void, end = Number.POSITIVE_INFINITY): void {
    this.#add({ owner, run, args: [], every: 1, due: end });
  }

  /**
   * Like `animate`, for figures: they look the same with half the frames. One that answers false is out of sight, and
   * rests for a while.
   */
  stroll(owner: unknown, run: (passed: number) => unknown, end = Number.POSITIVE_INFINITY): void {
    this.#add({ owner, run, args: [], every: 2, due: end });
  }

  clear(owner: unknown, run: Run): void {
    for (const task of this.#of(owner)) if (task.run === run) this.#drop(task);
  }

  clearAll(owner: unknown): void {
    for (const task of this.#of(owner)) this.#drop(task);
  }

  reset(): void {
    for (const task of this.#tasks) this.#drop(task);
    this.slow = false;
    this.#last = clock.now;
  }

  /** The time of the next frame that is needed. An earlier one would only move things. */
  get next(): number {
    this.#sort();
    return this.#next;
  }

  tick(): void {
    const now = clock.now;
    // The device's clock has been set back. All tasks wait as long as before.
    if (now < this.#last) this.#shift(now - this.#last);
    this.#last = now;
    const isBetween = now > this.#full && now - this.#full < FRAME.slow - UNSTEADY;
    if (!isBetween) this.#full = now;
    this.#sort();
    const moving = isBetween ? this.#quick : this.#moving;
    if (now >= this.#next) this.#runDue(now);
    for (const task of moving) if (task.due > now && task.wakes <= now) this.#run(task, now);
  }

  #runDue(now: number): void {
    this.#isSorted = false;
    const due = [...this.#tasks].filter((task) => task.due <= now);
    for (const task of due.sort((a, b) => a.due - b.due)) this.#run(task, now);
  }

  #run(task: Task, now: number): void {
    if (!task.live) return;
    const passed = now - Math.max(task.last, task.wakes);
    task.last = now;
    if (task.every) {
      if (task.run.call(task.owner, passed) === false) task.wakes = now + REST;
      return;
    }
    if (task.period === undefined) this.#drop(task);
    // A late frame runs a repeating task once, not once for each period that it missed.
    else task.due += task.period && task.period * (Math.floor((now - task.due) / task.period) + 1);
    task.run.apply(task.owner, task.args as unknown[]);
  }

  #of(owner: unknown): readonly Task[] {
    return this.#owned.get(owner) ?? [];
  }

  #add({ owner, run, args, period, every, due }: Omit<Task, 'live' | 'last' | 'wakes'>): void {
    this.clear(owner, run);
    // All tasks have the same fields in the same order, which makes them quick to read.
    const task: Task = { owner, run, args, period, every, due, last: clock.now, wakes: 0, live: true };
    this.#tasks.add(task);
    this.#owned.set(owner, [...this.#of(owner), task]);
    this.#isSorted = false;
  }

  #shift(by: number): void {
    this.#isSorted = false;
    for (const task of this.#tasks) {
      task.due += by;
      task.last += by;
      task.wakes += by;
    }
  }

  #drop(task: Task): void {
    task.live = false;
    this.#tasks.delete(task);
    const left = this.#of(task.owner).filter((other) => other !== task);
    if (left.length) this.#owned.set(task.owner, left);
    else this.#owned.delete(task.owner);
    this.#isSorted = false;
  }

  /** Most frames find the tasks as the last one left them. */
  #sort(): void {
    if (this.#isSorted) return;
    this.#isSorted = true;
    this.#moving = [...this.#tasks].filter(({ every }) => every);
    this.#quick = this.#moving.filter(({ every }) => every === 1);
    this.#next = Number.POSITIVE_INFINITY;
    // A time that isn't a number holds up no other task.
    for (const { due } of this.#tasks) if (due < this.#next) this.#next = due;
  }
}

export const frames = new Frames();
