import { Container } from 'pixi.js';
import { clock } from './clock.ts';
import { frames } from './frames.ts';
import { Node } from './node.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';
import { ScrollBar } from './scrollbar.ts';
import { STILL, stage, type Touch } from './stage.ts';

/** Beyond its end, the content follows a finger only by this part of the way. */
const ELASTIC = 0.35;

/** The part of its speed that free content keeps in each millisecond. */
const GLIDE = 0.996;

/** How firmly a spring holds content that is beyond its end: the larger, the sooner it is back. */
const SPRING = 0.02;

/** Milliseconds after which free content stops. */
const REST = 1500;

/** Content that moves at most this many units in a millisecond seems to stand still. */
const SLOW = 0.1;

/** A finger that rested for this many milliseconds throws nothing. */
const PAUSE = 60;

/** Movements that a screen reports together count as made over at least this many milliseconds. */
const LEAST = 8;

const ways = ['x', 'y'] as const;
type Way = (typeof ways)[number];
const sizes = { x: 'width', y: 'height' } as const;

/** A finger on the content, with its last place and time, in the node's own units. */
interface Hold {
  readonly id: number;
  x: number;
  y: number;
  time: number;
  scrolls: boolean;
}

/** Touches that have scrolled something. They don't scroll what lies around it. */
const taken = new WeakSet<Touch>();

/** A window onto content that scrolls if it is larger. Raises `scroll` when other parts may show. */
export abstract class Scroller extends Node {
  static override readonly fields = { ...Node.fields, bar: 'boolean' } as const;

  override mouseThrough = false;
  /** Whether it shows a bar while it can scroll. */
  declare bar: boolean;
  protected override body = this.addChild(Object.assign(new Container(), { sortChildren: this.sortChildren }));
  readonly #at = { x: 0, y: 0 };
  readonly #speed = { x: 0, y: 0 };
  readonly #bars: { x?: ScrollBar; y?: ScrollBar } = {};
  #hold?: Hold;
  #rest = 0;

  constructor() {
    super();
    this.on('press', (touch: Touch) => this.#press(touch));
    // PixiJS has an event of the same name, which the stage doesn't raise.
    this.on('wheel', (touch: unknown) => this.#wheel(touch as Touch));
  }

  protected abstract get content(): { readonly width: number; readonly height: number };

  /** The distance that the content has moved to the left. */
  get scrollX(): number {
    return this.#at.x;
  }
  set scrollX(x: number) {
    this.#jump(x, this.#at.y);
  }

  /** The distance that the content has moved up. */
  get scrollY(): number {
    return this.#at.y;
  }
  set scrollY(y: number) {
    this.#jump(this.#at.x, y);
  }

  /** The largest distance; 0 where the content fits. */
  get endX(): number {
    return this.#end('x');
  }
  get endY(): number {
    return this.#end('y');
  }

  #end(way: Way): number {
    return Math.max(0, this.content[sizes[way]] - this[sizes[way]]);
  }

  /** The nearest place where the content may rest. */
  #inside(way: Way, at = this.#at[way]): number {
    return Math.max(0, Math.min(this.#end(way), at));
  }

  #jump(x: number, y: number): void {
    this.#stop();
    this.#move(this.#inside('x', x), this.#inside('y', y));
  }

  #move(x: number, y: number): void {
    this.#at.x = x;
    this.#at.y = y;
    this.body.position.set(-x, -y);
    for (const way of ways) this.#drawBar(way);
    this.scrolled();
    this.emit('scroll');
  }

  /** Called when other parts of the content show. */
  protected scrolled(): void {}

  protected override fitView(): void {
    this.refit();
  }

  /** Called when the box or the content has a new size. */
  protected refit(): void {
    this.clip = this.endX > 0 || this.endY > 0;
    if (!this.#hold && !this.#rest) this.#jump(this.#at.x, this.#at.y);
  }

  #drawBar(way: Way): void {
    const end = this.#end(way);
    const shows = this.bar && end > 0;
    if (shows) this.#bars[way] ??= this.addChild(new ScrollBar({ angle: way === 'y' ? 90 : 0 }));
    const bar = this.#bars[way];
    if (!bar) return;
    bar.visible = shows;
    if (shows) bar.show(this.#at[way], end, this[sizes[way]], this[sizes[way === 'y' ? 'x' : 'y']]);
  }

  // ---- fingers and wheel ----

  #press(touch: Touch): void {
    if (this.#hold || !(this.endX || this.endY)) return;
    // A touch that stops moving content isn't a tap.
    if (ways.some((way) => Math.abs(this.#speed[way]) > SLOW || Math.abs(this.#at[way] - this.#inside(way)) > STILL))
      stage.dropTap(touch.id);
    this.#stop();
    this.#hold = { id: touch.id, ...this.fromStage(touch.x, touch.y), time: touch.time, scrolls: false };
    stage.on('drag', this.#drag, this);
    stage.on('release', this.#release, this);
  }

  #drag(touch: Touch): void {
    const hold = this.#hold;
    if (touch.id !== hold?.id) return;
    const { x, y } = this.fromStage(touch.x, touch.y);
    const by = { x: hold.x - x, y: hold.y - y };
    if (!hold.scrolls) {
      if (taken.has(touch) || !this.#end(Math.abs(by.x) > Math.abs(by.y) ? 'x' : 'y')) return this.#letGo();
      // A busy phone may report a whole flick at once. The content doesn't jump by the way that every drag begins with.
      for (const way of ways) by[way] -= Math.max(-STILL, Math.min(STILL, by[way]));
    }
    stage.carry(touch.id);
    this.#follow(by, Math.max(LEAST, touch.time - hold.time));
    taken.add(touch);
    this.#hold = { id: hold.id, x, y, time: touch.time, scrolls: true };
  }

  #follow(by: Record<Way, number>, passed: number): void {
    for (const way of ways) {
      if (!this.#end(way)) by[way] = 0;
      if (this.#at[way] !== this.#inside(way)) by[way] *= ELASTIC;
      this.#speed[way] = (this.#speed[way] + by[way] / passed) / 2;
    }
    this.#move(this.#at.x + by.x, this.#at.y + by.y);
  }

  #release(touch: Touch): void {
    const hold = this.#hold;
    if (touch.id !== hold?.id) return;
    this.#letGo();
    if (!hold.scrolls) return;
    if (touch.time - hold.time > PAUSE) this.#speed.x = this.#speed.y = 0;
    this.#coast();
  }

  #letGo(): void {
    this.#hold = undefined;
    stage.off('drag', this.#drag, this);
    stage.off('release', this.#release, this);
    // A touch may have stopped the content on its way back.
    if (ways.some((way) => this.#at[way] !== this.#inside(way))) this.#coast();
  }

  #coast(): void {
    this.#rest = clock.now + REST;
    frames.animate(this, this.#glide, this.#rest);
  }

  /** Moves the content after the finger has left. A spring slows it beyond its ends, and takes it back without a jerk. */
  #glide(passed: number): void {
    const next = { ...this.#at };
    for (const way of ways) {
      const inside = this.#inside(way);
      const beyond = next[way] - inside;
      const speed = this.#speed[way];
      if (beyond) {
        const kept = Math.exp(-SPRING * passed);
        const pull = (speed + SPRING * beyond) * passed;
        next[way] = inside + (beyond + pull) * kept;
        this.#speed[way] = (speed - SPRING * pull) * kept;
      } else {
        const kept = GLIDE ** passed;
        next[way] += (speed * (kept - 1)) / Math.log(GLIDE);
        this.#speed[way] = speed * kept;
      }
    }
    if (clock.now < this.#rest) this.#move(next.x, next.y);
    else this.#jump(next.x, next.y);
  }

  #stop(): void {
    frames.clear(this, this.#glide);
    this.#speed.x = this.#speed.y = this.#rest = 0;
  }

  #wheel(touch: Touch): void {
    if (taken.has(touch)) return;
    const { x, y } = this.#at;
    if (this.endY) this.#jump(x, y - touch.wheel);
    else this.#jump(x - touch.wheel, y);
    // At the end of the content, the wheel scrolls what lies around it.
    if (x !== this.#at.x || y !== this.#at.y) taken.add(touch);
  }
}

redraws(Scroller, { bar: true });

/** A window onto its children. */
export class ScrollPanel extends Scroller {
  /** Scrolls to a distance to the right and down, or to the end. */
  scrollTo(x: number, y: number): void {
    this.scrollX = x;
    this.scrollY = y;
  }

  protected override arrange(): void {
    this.refit();
  }

  protected override get content(): { width: number; height: number } {
    const size = { width: 0, height: 0 };
    for (const child of this.nodes) {
      if (!child.visible) continue;
      size.width = Math.max(size.width, child.x + child.width * (1 - child.anchorX));
      size.height = Math.max(size.height, child.y + child.height * (1 - child.anchorY));
    }
    return size;
  }
}

declare module './prefab.ts' {
  interface Kinds {
    ScrollPanel: typeof ScrollPanel;
  }
}
kind('ScrollPanel', ScrollPanel);
