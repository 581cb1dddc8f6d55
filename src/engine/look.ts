import type { Container, Filter } from 'pixi.js';
import { apartFilter, type Glow, glowFilter, grayFilter } from './effects.ts';
import { Placed } from './place.ts';
import type { FieldType } from './prefab.ts';

/** What is left of all colours in a silhouette: a warm dark. */
const SHADE = 0x2a1000;

/** A node's own drawing, and the looks of the node with all below it. */
export abstract class Look extends Placed {
  static override readonly fields = {
    ...Placed.fields,
    alpha: 'number',
    masks: 'boolean',
    erase: 'boolean',
    gray: 'boolean',
    silhouette: 'boolean',
    glow: 'object',
    cached: 'boolean',
  } as const satisfies Record<string, FieldType>;

  /** The node's own drawing. */
  protected view?: Container;
  #masks = false;
  #erase = false;
  #gray = false;
  #glow?: Glow;

  /** Puts a new drawing of the node below its children, in place of the last one. */
  protected show<T extends Container | undefined>(view: T): T {
    this.view?.destroy({ children: true, context: true });
    this.view = view;
    if (view) {
      view.zIndex = Number.MIN_SAFE_INTEGER;
      this.addChildAt(view, 0);
      this.fitView();
    }
    if (this.#masks) this.#shapeParent();
    return view;
  }

  /** Updates the node's own drawing after one of its fields changed. */
  redraw(): void {
    this.fitView();
  }

  /** The parent shows only where this node draws: by the transparency of a picture, or the outline of a shape. */
  get masks(): boolean {
    return this.#masks;
  }
  set masks(masks: boolean) {
    this.#masks = masks;
    this.#shapeParent();
  }

  /** Cuts the drawing of this node out of its parent. */
  get erase(): boolean {
    return this.#erase;
  }
  set erase(erase: boolean) {
    this.#erase = erase;
    this.blendMode = erase ? 'erase' : 'inherit';
    this.#shapeParent();
  }

  #shapeParent(): void {
    const parent: Look | undefined = this.parentNode;
    parent?.takeShape();
  }

  /** Draws the node and all below it without colour; it can be pressed as before. */
  get gray(): boolean {
    return this.#gray;
  }
  set gray(gray: boolean) {
    if (gray === this.#gray) return;
    this.#gray = gray;
    this.#filter();
  }

  /** Draws the node and all below it as a dark shape. */
  get silhouette(): boolean {
    return this.tint === SHADE;
  }
  set silhouette(silhouette: boolean) {
    this.tint = silhouette ? SHADE : 0xffffff;
  }

  /** Light around the node and all below it. */
  get glow(): Glow | undefined {
    return this.#glow;
  }
  set glow(glow: Glow | undefined) {
    this.#glow = glow;
    this.#filter();
  }

  /** Draws a kept picture of the node and all below it. `updateCacheTexture()` takes a new one. */
  get cached(): boolean {
    return this.isCachedAsTexture;
  }
  set cached(cached: boolean) {
    this.cacheAsTexture(cached);
  }

  /** Follows the children that mask this node or cut holes into it, after one came, went or changed. */
  protected takeShape(): void {
    const mask = this.#shapers.find((child) => child.#masks)?.view;
    if (mask) this.setMask({ mask, channel: 'alpha' });
    else this.mask = null;
    this.#filter();
  }

  get #shapers(): Look[] {
    return this.body.children.filter((child): child is Look => child instanceof Look && (child.#masks || child.#erase));
  }

  #filter(): void {
    const filters: Filter[] = [];
    if (this.#gray) filters.push(grayFilter());
    if (this.#glow) filters.push(glowFilter(this.#glow));
    if (!filters.length && this.#shapers.some((child) => child.#erase)) filters.push(apartFilter());
    this.filters = filters;
  }
}
