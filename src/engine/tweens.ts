import { Easing } from '@tweenjs/tween.js';
import { clock } from './clock.ts';
import { frames } from './frames.ts';

/** The library's curves. Its tweens would run on a clock of their own. */
export const ease = Easing;

/** Maps 0 to 1 onto 0 to 1; in between it may go beyond. */
type Ease = (amount: number) => number;

/** Numbers, and colours as "#rrggbb" or "#rrggbbaa", also within objects such as `scale`. */
export type Values<T> = { [K in keyof T]?: T[K] extends number | string ? T[K] : Values<T[K]> };

export interface StepOptions {
  delay?: number;
  /** Without it the speed is steady. */
  ease?: Ease;
  /** The number of repetitions; Infinity never ends. */
  repeat?: number;
  /** Every second time backwards. */
  yoyo?: boolean;
}

/** For what swings or swells: it begins and ends gently. */
export const gently: StepOptions = { ease: Easing.Sinusoidal.InOut };

/** For what a finger sets going: it answers at once, and ends gently. */
export const pushed: StepOptions = { ease: Easing.Quadratic.Out };

export interface TweenOptions extends StepOptions {
  done?: () => void;
}

/** One step of a chain: the new values, the milliseconds, and the manner. */
export type Step<T> = readonly [values: Values<T>, ms: number, options?: StepOptions];

type Value = number | string;
type Settable = Record<string, Value>;

interface Part {
  readonly on: Settable;
  readonly key: string;
  readonly from: Value;
  readonly to: Value;
}

/** Moves one object through its steps, one after the other. */
class Motion {
  readonly #steps: Step<object>[];
  /** The values that the present step changes, read as it begins, so that it starts where the last one ended. */
  #parts?: Part[];
  /** Milliseconds since the present step began, with its delay. */
  #time = 0;

  constructor(
    readonly target: object,
    steps: readonly Step<object>[],
    readonly done: (() => void) | undefined,
    /** Stopping it puts the object back to its start. */
    readonly returns: boolean,
  ) {
    this.#steps = [...steps];
  }

  get length(): number {
    return this.#steps.reduce((sum, step) => sum + lengthOf(step), 0);
  }

  /** Moves on. Returns whether it has ended. */
  pass(ms: number): boolean {
    this.#time += ms;
    for (let step = this.#steps[0]; step; step = this.#steps[0]) {
      const [, length, { delay = 0, repeat = 0, yoyo = false } = {}] = step;
      const time = this.#time - delay;
      if (time < 0) return false;
      const over = time >= length * (repeat + 1) || length <= 0;
      const round = over ? repeat : Math.floor(time / length);
      const amount = over ? 1 : time / length - round;
      this.#put(step, yoyo && round % 2 ? 1 - amount : amount);
      if (!over) return false;
      this.#next(step);
    }
    return true;
  }

  finish(): void {
    for (const step of [...this.#steps]) {
      const { repeat = 0, yoyo } = step[2] ?? {};
      this.#put(step, yoyo && repeat % 2 ? 0 : 1);
      this.#next(step);
    }
  }

  goBack(): void {
    for (const { on, key, from } of this.#parts ?? []) on[key] = from;
  }

  #next(step: Step<object>): void {
    this.#time -= lengthOf(step);
    this.#parts = undefined;
    this.#steps.shift();
  }

  #put([values, , { ease = Easing.Linear.None } = {}]: Step<object>, amount: number): void {
    this.#parts ??= partsOf(this.target as Settable, values as Settable);
    const share = ease(amount);
    for (const { on, key, from, to } of this.#parts) on[key] = mix(from, to, share);
  }
}

const lengthOf = ([, ms, { delay = 0, repeat = 0 } = {}]: Step<object>): number => delay + (ms && ms * (repeat + 1));

function partsOf(on: Settable, values: Settable): Part[] {
  return Object.entries(values).flatMap(([key, to]) => {
    const from = on[key] as Value;
    return typeof to === 'object' ? partsOf(from as unknown as Settable, to) : [{ on, key, from, to }];
  });
}

function mix(from: Value, to: Value, share: number): Value {
  if (share === 1) return to;
  if (typeof from === 'number') return from + ((to as number) - from) * share;
  const goal = channels(to as string);
  const mixed = channels(from).map((channel, i) => {
    const value = Math.round(channel + ((goal[i] as number) - channel) * share);
    return Math.min(Math.max(value, 0), 255).toString(16).padStart(2, '0');
  });
  return `#${mixed.join('')}`.slice(0, (to as string).length);
}

const channels = (color: string): number[] =>
  [1, 3, 5, 7].map((at) => Number.parseInt(color.slice(at, at + 2) || 'ff', 16));

/** Three times to and fro, weaker each time. */
const shaking: Ease = (amount) => (amount < 1 ? Math.sin(amount * 6 * Math.PI) * (1 - amount) : 0);

/** Moves the numbers and colours of an object to new values over time. */
class Tweens {
  #motions: Motion[] = [];

  to<T extends object>(target: T, values: Values<T>, ms: number, options: TweenOptions = {}): void {
    this.#start(target, [[values, ms, options]], options.done);
  }

  /** Runs one step after the other, each from the end of the last one. */
  chain<T extends object>(target: T, steps: readonly Step<T>[], done?: () => void): void {
    this.#start(target, steps, done);
  }

  /** Shakes a node sideways. However it ends, the node is back in its place. */
  shake(node: { readonly position: { x: number } }, strength: number, ms: number, done?: () => void): void {
    const values = { position: { x: node.position.x + strength } };
    this.#start(node, [[values, ms, { ease: shaking }]], done, true);
  }

  /** Stops the tweens of an object without reporting their end. */
  stop(target: object): void {
    for (const motion of this.#take(target)) if (motion.returns) motion.goBack();
  }

  /** Puts the object at the end of its tweens, and reports their end. */
  finish(target: object): void {
    for (const motion of this.#take(target)) {
      motion.finish();
      motion.done?.();
    }
  }

  moves(target: object): boolean {
    return this.#motions.some((motion) => motion.target === target);
  }

  reset(): void {
    for (const motion of this.#motions) frames.clearAll(motion);
    this.#motions = [];
  }

  #start(target: object, steps: readonly Step<object>[], done?: () => void, returns = false): void {
    const motion = new Motion(target, steps, done, returns);
    this.#motions.push(motion);
    const move = (passed: number) => {
      if (!motion.pass(passed)) return;
      this.#end(motion);
      motion.done?.();
    };
    frames.animate(motion, move, clock.now + motion.length);
  }

  #end(motion: Motion): void {
    frames.clearAll(motion);
    this.#motions = this.#motions.filter((other) => other !== motion);
  }

  #take(target: object): Motion[] {
    const taken = this.#motions.filter((motion) => motion.target === target);
    for (const motion of taken) this.#end(motion);
    return taken;
  }
}

export const tweens = new Tweens();
