import { setTimeout as sleep } from 'node:timers/promises';
import { vi } from 'vitest';
import { choose, dice } from '../harness/dice.ts';
import { type Engine, engines, openReady } from '../harness/engines.ts';
import { Fingers } from '../harness/fingers.ts';
import type { Deeds } from './deeds.ts';
import type { mishaps, player } from './inside.ts';

type Pointer = number | 'mouse';

const types = { down: 'pointerDown', move: 'pointerMove', up: 'pointerUp', cancel: 'pointerCancel' } as const;

export interface Point {
  readonly x: number;
  readonly y: number;
}

/** A player with a real browser, who makes the same choices for the same seed. Places are in units of the stage. */
export class Guest {
  readonly random: () => number;
  readonly fingers = new Fingers({ advance: (ms) => sleep(ms) }, (type, id, x, y) => this.touch(type, id, { x, y }));
  /** Fingers on the screen. */
  readonly #down = new Set<Pointer>();
  /** Pixels of the page for a unit of the stage. */
  #scale = 0.5;

  static async start(browser: string, address: string, seed: number): Promise<Guest> {
    return new Guest(await engines[browser as keyof typeof engines](), address, seed);
  }

  private constructor(
    readonly browser: Engine,
    readonly address: string,
    readonly seed: number,
  ) {
    this.random = dice(seed);
  }

  get chromium(): NonNullable<Engine['chromium']> {
    return this.browser.chromium as NonNullable<Engine['chromium']>;
  }

  /** Opens the page, and goes into the town. */
  async come(): Promise<void> {
    const { browser } = this;
    await openReady(browser, this.address);
    await browser.run("import('/tests/browser/inside.ts').then((inside) => void Object.assign(window, inside))");
    await browser.tap(180, 390);
    await this.ask((player, seed) => player.throwDice(seed), this.seed);
    this.#scale = await this.ask((player) => player.scale);
    await vi.waitUntil(() => this.ask((player) => player.enter()), { timeout: 60_000, interval: 300 });
    await sleep(1500);
  }

  /** Whether the page has begun again, or the player has logged out. */
  hasLeft(): Promise<boolean> {
    return this.browser.run<boolean>("!window.player || player.place.panel === 'Load'").catch(() => true);
  }

  /** Runs a function in the page, with the player there. */
  ask<T, A = undefined>(question: (it: typeof player, more: A) => T, more?: A): Promise<T> {
    return this.browser.run(`(${question})(player, ${JSON.stringify(more)})`);
  }

  /** Makes something go wrong in the page. */
  suffer<A = undefined>(mishap: (it: typeof mishaps, more: A) => void, more?: A): Promise<void> {
    return this.browser.run(`(${mishap})(mishaps, ${JSON.stringify(more)})`);
  }

  async touch(type: keyof typeof types, pointer: Pointer, { x, y }: Point): Promise<void> {
    if (type === 'down') this.#down.add(pointer);
    else if (!this.#down.has(pointer) && pointer !== 'mouse') return;
    if (type === 'up') this.#down.delete(pointer);
    if (type === 'cancel') this.#down.clear();
    await this.browser.point(types[type], pointer, x * this.#scale, y * this.#scale);
  }

  /** Lifts all fingers, and ends all mishaps of the browser. */
  async tidy(): Promise<void> {
    for (const pointer of this.#down) await this.touch('up', pointer, { x: 0, y: 0 });
    await this.suffer((mishaps) => mishaps.end());
    // The keys may have led out of the page.
    for (const type of ['down', 'up'] as const) await this.touch(type, 'mouse', { x: 2, y: 2 });
  }

  /** Makes a plain gesture, which the game always answers. */
  async makeGesture(): Promise<void> {
    const { hears } = await this.ask((player) => player.place);
    if (!hears) return this.fingers.longPress(50, await this.ask((player) => player.openButton()));
    // On a busy machine a swipe would take too long, unless it is sent at once. The other drivers can't do that.
    if (!this.browser.chromium) return this.browser.type('ArrowRight');
    const swipe = { down: 200, move: 520, up: 520 } as const;
    await Promise.all(
      Object.entries(swipe).map(([type, x]) => this.touch(type as keyof typeof swipe, 1, { x, y: 780 })),
    );
    await sleep(300);
  }

  /** A random action that the driver of this browser can do. */
  choose(deeds: Deeds): Deeds[number][1] {
    const possible = deeds.filter(([, , only]) => !only || this.browser.chromium);
    return choose(possible, this.random)[1];
  }
  oneOf<T>(list: readonly T[]): T {
    return list[Math.floor(this.random() * list.length)] as T;
  }
  /** Waits for a random time, up to this many milliseconds. */
  pause(most: number): Promise<void> {
    return sleep(this.random() * most);
  }
  somewhere(): Point {
    return { x: this.random() * 720, y: this.random() * 1560 };
  }
  button(): Promise<Point> {
    return this.ask((player) => player.button());
  }
}
