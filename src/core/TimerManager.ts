import { clock, frames } from '../engine/index.ts';

interface Task {
  readonly type: 'timeout' | 'interval' | 'countdown';
  /** Called by the frame timer. */
  readonly fire: () => void;
  /** Called when the task is removed, unless it is removed silently. */
  readonly callback?: () => void;
  /** An interval's period; for the others the time to their next run, counted from `startTime`. */
  remain: number;
  startTime: number;
  running: boolean;
}

/** Intervals whose owner does the first run itself. */
const startsLater = new Set(['PanelControl_RepeatTTS', 'LoadCtrl_LoadingTTS']);

/** Timed tasks by name. A name in use refuses a second task, so a feature has one timer for each purpose. */
export class TimerManager {
  readonly #tasks = new Map<string, Task>();
  /** Intervals in their first run, which may already end them. */
  readonly #beginning = new Set<string>();

  /** Runs the callback once. The name stays taken until the callback has returned. */
  addTimeout<A extends unknown[]>(name: string, ms: number, callback: (...args: A) => void, ...args: A): void {
    if (this.#refuses(name)) return;
    this.#add(
      name,
      'timeout',
      ms,
      () => this.removeTask(name, false),
      () => callback(...args),
    );
  }

  /** Runs the callback at once, also under a name in use, and then in every period. */
  addInterval<A extends unknown[]>(name: string, ms: number, callback: (...args: A) => void, ...args: A): void {
    const run = () => callback(...args);
    if (!startsLater.has(name)) {
      this.#beginning.add(name);
      run();
      if (!this.#beginning.delete(name)) return;
    }
    if (this.#refuses(name)) return;
    this.#add(name, 'interval', ms, run, run);
  }

  /**
   * Tells the time left at once, at every step and at the end, then completes; the name is free by then.
   * The end is fixed, so late frames don't stretch the time.
   */
  addCountdown<A extends unknown[]>(
    name: string,
    ms: number,
    tick: (left: number, args: A) => void,
    complete?: (args: A) => void,
    step = 1000,
    ...args: A
  ): void {
    if (this.#refuses(name)) return;
    const passed = clock.count();
    const left = () => Math.max(ms - passed(), 0);
    tick(left(), args);
    const fire = () => {
      const now = left();
      tick(now, args);
      // The tick may have ended this countdown and begun a new one under the same name.
      if (this.#tasks.get(name) !== task) return;
      if (now > 0) return this.#arm(task, Math.min(step, now));
      this.removeTask(name);
      complete?.(args);
    };
    const task = this.#add(name, 'countdown', Math.min(step, left()), fire, complete && (() => complete(args)));
  }

  removeTask(name: string, silent = true): void {
    this.#beginning.delete(name);
    const task = this.#tasks.get(name);
    if (!task) return;
    frames.clear(task, task.fire);
    try {
      if (!silent) task.callback?.();
    } finally {
      if (this.#tasks.get(name) === task) this.#tasks.delete(name);
    }
  }

  pauseTask(name: string): void {
    const task = this.#tasks.get(name);
    if (!task?.running) return;
    frames.clear(task, task.fire);
    task.running = false;
    if (task.type !== 'interval') task.remain = Math.max(task.remain - (clock.now - task.startTime), 0);
  }

  resumeTask(name: string): void {
    const task = this.#tasks.get(name);
    if (task && !task.running) this.#arm(task, task.remain);
  }

  hasTask(name: string): boolean {
    return this.#tasks.has(name);
  }

  /** Ends every task; no callback runs. */
  clearAll(): void {
    this.#beginning.clear();
    for (const name of this.#tasks.keys()) this.removeTask(name);
  }

  #refuses(name: string): boolean {
    const taken = this.#tasks.has(name);
    if (taken) console.warn(`Task ${name} already exists`);
    return taken;
  }

  #add(name: string, type: Task['type'], ms: number, fire: () => void, callback?: () => void): Task {
    const task: Task = { type, fire, callback, remain: ms, startTime: clock.now, running: true };
    this.#tasks.set(name, task);
    this.#arm(task, ms);
    return task;
  }

  #arm(task: Task, ms: number): void {
    task.remain = ms;
    task.startTime = clock.now;
    task.running = true;
    if (task.type === 'interval') frames.loop(ms, task, task.fire);
    else frames.once(ms, task, task.fire);
  }
}
