import { Container, Graphics, type PointData, StencilMask } from 'pixi.js';
import type { Node } from './node.ts';
import type { FieldType } from './prefab.ts';

/** The place of a node in its parent: distances from the edges, or offsets of the centres. */
export interface Layout {
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  centerX?: number;
  centerY?: number;
}

const DEGREES = 180 / Math.PI;

/** A display object with a box of its own, and with a place in its parent. */
export abstract class Placed extends Container {
  static readonly fields = {
    x: 'number',
    y: 'number',
    width: 'number',
    height: 'number',
    anchorX: 'number',
    anchorY: 'number',
    scale: 'object',
    angle: 'number',
    skewX: 'number',
    skewY: 'number',
    visible: 'boolean',
    layout: 'object',
    clip: 'boolean',
  } as const satisfies Record<string, FieldType>;

  /** The parent of the children: the node itself, or an inner part that scrolls. */
  protected body: Container = this;
  #width = 0;
  #height = 0;
  /** Sides without a given length follow the content. */
  #follows = { width: true, height: true };
  #anchorX = 0;
  #anchorY = 0;
  #layout?: Layout;
  #window?: StencilMask;

  get parentNode(): Node | undefined {
    let { parent } = this;
    while (parent && !(parent instanceof Placed)) parent = parent.parent;
    return (parent as Node | null) ?? undefined;
  }

  override get visible(): boolean {
    return super.visible;
  }
  override set visible(visible: boolean) {
    if (visible === super.visible) return;
    super.visible = visible;
    this.#tellParent();
  }

  // ---- box ----

  override get width(): number {
    return this.#width;
  }
  override set width(width: number) {
    this.#follows.width = false;
    this.#setBox(width, this.#height);
  }

  override get height(): number {
    return this.#height;
  }
  override set height(height: number) {
    this.#follows.height = false;
    this.#setBox(this.#width, height);
  }

  resize(width: number, height: number): void {
    this.#follows.width = this.#follows.height = false;
    this.#setBox(width, height);
  }

  /** The sides that follow the content, because they were given no length. */
  get follows(): { readonly width: boolean; readonly height: boolean } {
    return this.#follows;
  }

  /** Sets the size of the content on those sides. */
  protected fitContent(width: number, height: number): void {
    this.#setBox(this.#follows.width ? width : this.#width, this.#follows.height ? height : this.#height);
  }

  #setBox(width: number, height: number): void {
    if (width === this.#width && height === this.#height) return;
    this.#width = width;
    this.#height = height;
    if (this.#anchorX || this.#anchorY) this.#setPivot();
    this.#window?.mask.scale.set(width, height);
    this.fitView();
    this.#place();
    for (const child of this.body.children) if (child instanceof Placed) child.#place();
    this.#tellParent();
  }

  #tellParent(): void {
    const parent: Placed | undefined = this.parentNode;
    parent?.arrange();
  }

  /** Fits the node's own drawing into its box. */
  protected fitView(): void {}

  /** Arranges the children after one came, went, or changed its size or visibility. */
  protected arrange(): void {}

  /** Cuts off what lies outside the box. */
  get clip(): boolean {
    return !!this.#window;
  }
  set clip(clip: boolean) {
    if (clip === this.clip) return;
    if (this.#window) {
      this.removeEffect(this.#window);
      this.#window.mask.destroy();
      this.#window = undefined;
      return;
    }
    const window = new Graphics().rect(0, 0, 1, 1).fill('#fff');
    window.scale.set(this.#width, this.#height);
    this.#window = new StencilMask({ mask: this.addChild(window) });
    this.addEffect(this.#window);
  }

  /** The point of the box that lies at x and y, from 0 to 1. The node turns around it. */
  get anchorX(): number {
    return this.#anchorX;
  }
  set anchorX(anchor: number) {
    this.#anchorX = anchor;
    this.#setPivot();
    this.#place();
  }

  get anchorY(): number {
    return this.#anchorY;
  }
  set anchorY(anchor: number) {
    this.#anchorY = anchor;
    this.#setPivot();
    this.#place();
  }

  #setPivot(): void {
    this.pivot.set(this.#anchorX * this.#width, this.#anchorY * this.#height);
  }

  /** Slant in degrees. */
  get skewX(): number {
    return this.skew.x * DEGREES;
  }
  set skewX(skew: number) {
    this.skew.x = skew / DEGREES;
  }

  get skewY(): number {
    return this.skew.y * DEGREES;
  }
  set skewY(skew: number) {
    this.skew.y = skew / DEGREES;
  }

  // ---- place ----

  override get x(): number {
    return super.x;
  }
  override set x(x: number) {
    if (this.#layout) this.#layout = { ...this.#layout, left: undefined, right: undefined, centerX: undefined };
    this.position.x = x;
  }

  override get y(): number {
    return super.y;
  }
  override set y(y: number) {
    if (this.#layout) this.#layout = { ...this.#layout, top: undefined, bottom: undefined, centerY: undefined };
    this.position.y = y;
  }

  /** The place in the parent. Setting x or y ends it in that direction; setting it again restores it. */
  get layout(): Readonly<Layout> {
    return { ...this.#layout };
  }
  set layout(layout: Layout) {
    this.#layout = { ...layout };
    this.#place();
  }

  #place(): void {
    const parent = this.#layout && this.parentNode;
    if (!parent || !this.#layout) return;
    const { left, right, top, bottom, centerX, centerY } = this.#layout;
    if (left !== undefined && right !== undefined) this.width = parent.width - left - right;
    if (top !== undefined && bottom !== undefined) this.height = parent.height - top - bottom;
    const x = within(parent.width, this.#width, left, right, centerX);
    const y = within(parent.height, this.#height, top, bottom, centerY);
    if (x !== undefined) this.position.x = x + this.#anchorX * this.#width;
    if (y !== undefined) this.position.y = y + this.#anchorY * this.#height;
  }

  toStage(x: number, y: number): PointData {
    const point = { x, y };
    for (let node: Container | null = this; node; node = node.parent) {
      node.updateLocalTransform();
      node.localTransform.apply(point, point);
    }
    return point;
  }

  fromStage(x: number, y: number): PointData {
    return seenFrom(this, { x, y });
  }

  /** A child was added to this node. */
  protected settle(child: Placed): void {
    child.#place();
    this.arrange();
  }
}

/** The start of a length within another, by its distance from the start or the end, or by the offset of its centre. */
function within(whole: number, part: number, start?: number, end?: number, centre?: number): number | undefined {
  if (start !== undefined) return start;
  if (end !== undefined) return whole - end - part;
  if (centre !== undefined) return (whole - part) / 2 + centre;
  return undefined;
}

/** A point of the stage in the coordinates of a display object. */
function seenFrom(node: Container, point: PointData): PointData {
  const outer = node.parent ? seenFrom(node.parent, point) : point;
  node.updateLocalTransform();
  return node.localTransform.applyInverse(outer);
}
