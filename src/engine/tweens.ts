import { Easing, Group, Tween } from '@tweenjs/tween.js';
import { clock } from './clock.ts';
import { frames } from './frames.ts';

export const ease = Easing;

export interface TweenOptions {
  delay?: number;
  /** From 0 to 1 and back out as 0 to 1; steady when left out. */
  ease?: (amount: number) => number;
  done?: () => void;
  /** How often it plays again; Infinity never ends. */
  repeat?: number;
  /** Every second time backwards. */
  yoyo?: boolean;
}

interface Running {
  readonly target: object;
  readonly tween: Tween;
  readonly to: object;
  readonly done?: () => void;
}

/** Moves the numbers of an object to new values over time. */
class Tweens {
  #group = new Group();
  #running = new Set<Running>();

  to<T extends object>(target: T, values: Partial<T>, ms: number, options: TweenOptions = {}): void {
    const tween = new Tween(target, this.#group).to(values as never, ms).delay(options.delay ?? 0);
    const entry: Running = { target, tween, to: values, done: options.done };
    if (options.ease) tween.easing(options.ease);
    if (options.repeat) tween.repeat(options.repeat);
    if (options.yoyo) tween.yoyo(true);
    tween.onComplete(() => {
      this.#running.delete(entry);
      entry.done?.();
    });
    this.#running.add(entry);
    tween.start(clock.now);
    if (!frames.has(this, this.#step)) frames.each(this, this.#step);
  }

  /** Ends the tweens of an object where they are; their end is not reported. */
  stop(target: object): void {
    for (const entry of this.#of(target)) {
      entry.tween.stop();
      this.#running.delete(entry);
    }
  }

  /** Puts the object where its tweens lead, and reports their end. */
  finish(target: object): void {
    const entries = this.#of(target);
    this.stop(target);
    for (const { to, done } of entries) {
      Object.assign(target, to);
      done?.();
    }
  }

  moves(target: object): boolean {
    return this.#of(target).length > 0;
  }

  reset(): void {
    this.#group.removeAll();
    this.#running.clear();
  }

  #of(target: object): Running[] {
    return [...this.#running].filter((entry) => entry.target === target);
  }

  #step(): void {
    this.#group.update(clock.now);
    if (!this.#running.size) frames.clear(this, this.#step);
  }
}

export const tweens = new Tweens();
