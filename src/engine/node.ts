import { Container, type Matrix, type PointData } from 'pixi.js';
import { frames } from './frames.ts';
import { report } from './report.ts';
import { tweens } from './tweens.ts';

/** Where a node sticks to its parent: distances from the edges, or offsets of the centres. */
export interface Layout {
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  centerX?: number;
  centerY?: number;
}

/** A shape that takes touches, in the node's own coordinates. */
export interface HitArea {
  contains(x: number, y: number): boolean;
}

const across = ['left', 'right', 'centerX'] as const;
const down = ['top', 'bottom', 'centerY'] as const;

/**
 * One thing on the stage: a display object with a name and a box of its own.
 * What it draws itself is one inner child, `view`; look-ups, indexes and counts see only `nodes`.
 */
export class Node extends Container {
  /** What the node stands for: the record that filled it. */
  // biome-ignore lint/suspicious/noExplicitAny: whoever fills a node knows its record
  dataSource: any;
  /** False takes the node and all below it out of the way of touches. */
  mouseEnabled = true;
  /** True lets touches pass where no child is hit; a node to be pressed itself is solid, so false. */
  mouseThrough = true;
  protected view?: Container;
  #width = 0;
  #height = 0;
  #anchorX = 0;
  #anchorY = 0;
  #layout: Layout = {};
  #clip = false;

  override get name(): string {
    return this.label;
  }
  override set name(name: string) {
    this.label = name;
  }

  /** The children that are nodes, in drawing order. */
  get nodes(): Node[] {
    this.sortChildren();
    return this.children.filter((child) => child !== this.view) as Node[];
  }

  get parentNode(): Node | undefined {
    return this.parent instanceof Node ? this.parent : undefined;
  }

  /** Drawing order among the siblings; equal ones keep the order in which they were added. */
  get zOrder(): number {
    return this.zIndex;
  }
  set zOrder(order: number) {
    this.zIndex = order;
  }

  // ---- box ----

  override get width(): number {
    return this.#width;
  }
  override set width(width: number) {
    this.resize(width, this.#height);
  }

  override get height(): number {
    return this.#height;
  }
  override set height(height: number) {
    this.resize(this.#width, height);
  }

  resize(width: number, height: number): void {
    if (width === this.#width && height === this.#height) return;
    this.#width = width;
    this.#height = height;
    this.#setPivot();
    this.fitView();
    this.#place();
    for (const child of this.children) if (child instanceof Node) child.#place();
  }

  /** Makes what the node draws fit its box; each kind of node has its own way. */
  protected fitView(): void {}

  /** The point of the box, from 0 to 1, that lies at x and y and about which the node turns. */
  get anchorX(): number {
    return this.#anchorX;
  }
  set anchorX(anchor: number) {
    this.#anchorX = anchor;
    this.#setPivot();
  }

  get anchorY(): number {
    return this.#anchorY;
  }
  set anchorY(anchor: number) {
    this.#anchorY = anchor;
    this.#setPivot();
  }

  #setPivot(): void {
    this.pivot.set(this.#anchorX * this.#width, this.#anchorY * this.#height);
  }

  // ---- place ----

  override get x(): number {
    return super.x;
  }
  override set x(x: number) {
    for (const side of across) delete this.#layout[side];
    super.x = x;
  }

  override get y(): number {
    return super.y;
  }
  override set y(y: number) {
    for (const side of down) delete this.#layout[side];
    super.y = y;
  }

  /** Where the node sticks to its parent. Setting x or y lets go in that direction; setting this again restores it. */
  get layout(): Readonly<Layout> {
    return { ...this.#layout };
  }
  set layout(layout: Layout) {
    this.#layout = { ...layout };
    this.#place();
  }

  #place(): void {
    const { left, right, top, bottom, centerX, centerY } = this.#layout;
    const parent = this.parentNode;
    if (!parent) return;
    if (left !== undefined && right !== undefined) this.width = parent.width - left - right;
    if (top !== undefined && bottom !== undefined) this.height = parent.height - top - bottom;
    const ax = this.#anchorX * this.#width;
    const ay = this.#anchorY * this.#height;
    if (left !== undefined) super.x = left + ax;
    else if (right !== undefined) super.x = parent.width - right - this.#width + ax;
    else if (centerX !== undefined) super.x = (parent.width - this.#width) / 2 + centerX + ax;
    if (top !== undefined) super.y = top + ay;
    else if (bottom !== undefined) super.y = parent.height - bottom - this.#height + ay;
    else if (centerY !== undefined) super.y = (parent.height - this.#height) / 2 + centerY + ay;
  }

  /** This node's point (x, y) on the stage. */
  toStage(x: number, y: number): PointData {
    let point: PointData = { x, y };
    for (let node: Container | null = this; node; node = node.parent) point = localTransform(node).apply(point);
    return point;
  }

  /** The stage's point (x, y) in this node. */
  fromStage(x: number, y: number): PointData {
    const outer = this.parentNode?.fromStage(x, y) ?? { x, y };
    return localTransform(this).applyInverse(outer);
  }

  // ---- family ----

  /** Adds a child on top; one that is already here moves to the top. */
  add<T extends Node>(child: T, index?: number): T {
    const at = index === undefined ? undefined : index + (this.view ? 1 : 0);
    if (at !== undefined) this.addChildAt(child, Math.min(at, this.children.length));
    else {
      if (child.parent === this) this.removeChild(child);
      this.addChild(child);
    }
    child.#place();
    return child;
  }

  /** Takes the node off its parent; it lives on. */
  remove(): void {
    this.removeFromParent();
  }

  /**
   * The node at a path of names: `find('Main.Detail.ExeBtn')`. A missing one gives nothing
   * and is reported once by its path, so that a wrong path is found.
   */
  find<T extends Node = Node>(path: string): T | undefined {
    let node: Node | undefined = this;
    for (const name of path.split('.')) node = node?.child(name);
    if (!node) report(`No node at ${this.path}.${path}`);
    return node as T | undefined;
  }

  /** The child of this name, if there is one; asking is no mistake. */
  child(name: string): Node | undefined {
    return this.children.find((child) => child.label === name && child !== this.view) as Node | undefined;
  }

  /** The names from the root down to this node. */
  get path(): string {
    return this.parentNode ? `${this.parentNode.path}.${this.name}` : this.name;
  }

  /** Ends the node and all below it, with their tweens and timers. Twice is harmless. */
  override destroy(): void {
    if (this.destroyed) return;
    for (const child of [...this.children]) child.destroy();
    tweens.stop(this);
    frames.clearAll(this);
    super.destroy();
  }

  // ---- look ----

  /** Cuts off what lies outside the box. */
  get clip(): boolean {
    return this.#clip;
  }
  set clip(clip: boolean) {
    this.#clip = clip;
  }

  /** Puts what the node draws itself below its children. */
  protected show<T extends Container>(view: T): T {
    this.view?.destroy();
    this.view = view;
    view.zIndex = Number.MIN_SAFE_INTEGER;
    this.addChildAt(view, 0);
    this.fitView();
    return view;
  }

  // ---- touch ----

  /** The deepest solid node under a point of this node's parent. */
  hit(x: number, y: number): Node | undefined {
    if (!this.visible || !this.mouseEnabled) return;
    const point = localTransform(this).applyInverse({ x, y });
    const inside = this.hitArea
      ? (this.hitArea as HitArea).contains(point.x, point.y)
      : point.x >= 0 && point.y >= 0 && point.x < this.#width && point.y < this.#height;
    if (this.#clip && !inside) return;
    for (const child of this.nodes.reverse()) {
      const found = child.hit(point.x, point.y);
      if (found) return found;
    }
    return inside && !this.mouseThrough ? this : undefined;
  }
}

/** The renderer brings transforms up to date only when it draws; here they are always so. */
function localTransform(node: Container): Matrix {
  node.updateLocalTransform();
  return node.localTransform;
}
