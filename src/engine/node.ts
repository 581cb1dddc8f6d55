import { type Container, RenderLayer } from 'pixi.js';
import { frames } from './frames.ts';
import { Look } from './look.ts';
import { isDrawn } from './pixiInternals.ts';
import { type FieldType, kind } from './prefab.ts';
import { fillFields } from './redraw.ts';
import { report } from './report.ts';
import type { Script } from './script.ts';
import { tweens } from './tweens.ts';

/** A shape that takes touches, in the node's own coordinates. */
export interface HitArea {
  contains(x: number, y: number): boolean;
}

/** Called at a node's end, to remove its tweens, timers and listeners. Their modules add themselves. */
export const endings: ((node: Node) => void)[] = [
  (node) => frames.clearAll(node),
  (node) => tweens.stop(node),
  (node) => tweens.stop(node.scale),
];

/** The `zOrder` of lifted nodes. Only a thing in the player's hand may have a higher one. */
const FRONT = 1e8;

/** Counts up with each node that is put on top of its siblings. */
let ranks = 0;

/** The number of scripts. Without any, nodes needn't be told that they came onto the stage. */
let scripts = 0;

/**
 * One thing on the stage: a display object with a name and a box of its own.
 * What it draws itself is an inner part; look-ups, indexes and counts see only `nodes`.
 */
export class Node extends Look {
  static override readonly fields = {
    ...Look.fields,
    name: 'string',
    zOrder: 'number',
    mouseEnabled: 'boolean',
    mouseThrough: 'boolean',
    dataSource: 'object',
  } as const satisfies Record<string, FieldType>;

  /** The record that filled the node. */
  // biome-ignore lint/suspicious/noExplicitAny: whoever fills a node knows its record
  dataSource: any;
  /** False makes touches ignore the node and all below it. */
  mouseEnabled = true;
  /** True lets touches pass where no child is hit. Nodes to be pressed are solid, so false. */
  mouseThrough = true;
  /** True for the root of the stage. The scripts of all nodes below it run. */
  isRoot = false;
  #name = '';
  #veiled = false;
  /** Its rank among the siblings, which holds where their `zOrder` is the same. */
  #rank = 0;
  #scripts?: Script[];
  /** Draws the lifted nodes. */
  #front?: RenderLayer;

  override get name(): string {
    return this.#name;
  }
  override set name(name: string) {
    this.#name = name;
  }

  /** Drawing order among the siblings; equal ones keep the order in which they were added. */
  get zOrder(): number {
    return this.zIndex;
  }
  set zOrder(order: number) {
    if (order === this.zIndex) return;
    this._zIndex = order;
    this.parentNode?.reorder(this);
  }

  /** Draws the children in their new order, after that of one has changed. PixiJS collects all drawings anew for it. */
  protected reorder(child: Node): void {
    child.depthOfChildModified();
  }

  /** Which of two siblings is drawn first. */
  static inOrder(one: Container, other: Container): number {
    const rank = (child: Container) => (child instanceof Node ? child.#rank : 0);
    return one.zIndex - other.zIndex || rank(one) - rank(other);
  }

  /** Neither drawn nor touched. For `visible` and `culled` PixiJS collects all drawings anew, but not for this. */
  get veiled(): boolean {
    return this.#veiled;
  }
  set veiled(veiled: boolean) {
    this.#veiled = veiled;
    this.alpha = Number(!veiled);
  }

  /** Whether the node and all above it are visible. */
  get isDrawn(): boolean {
    return isDrawn(this);
  }

  /** Whether its own drawing is still loading. */
  get isComing(): boolean {
    return false;
  }

  /** Whether all visible parts of it are loaded. */
  get isComplete(): boolean {
    return this.nodes.every((node) => !node.visible || node.culled || (!node.isComing && node.isComplete));
  }

  // ---- family ----

  /** The children that are nodes, in drawing order. */
  get nodes(): Node[] {
    this.body.sortChildren();
    return this.body.children.filter((child): child is Node => child instanceof Node);
  }

  /** Adds a child on top, or at an index; one that is already here moves there. */
  add<T extends Node>(child: T, index = Number.POSITIVE_INFINITY): T {
    const comes = child.parentNode !== this;
    if (comes) child.remove();
    else this.body.removeChild(child);
    const [below, above] = index < Number.POSITIVE_INFINITY ? [this.nodes[index - 1], this.nodes[index]] : [];
    child.#rank = above ? (above.#rank + (below ? below.#rank : above.#rank - 1)) / 2 : ++ranks;
    const { children } = this.body;
    this.body.addChildAt(child, above ? children.indexOf(above) : children.length);
    // PixiJS only notices changes of order among present siblings.
    if (child.zIndex) this.body.sortableChildren = this.body.sortDirty = true;
    this.settle(child);
    if (child.masks || child.erase) this.takeShape();
    if (comes && scripts && this.#isLive) child.#live(true);
    return child;
  }

  /** Draws a node further down over all others here. Its place and its touches don't change. */
  lift(node: Node): void {
    // Two lifted nodes are drawn in the order in which touches find them: that of the nodes here that hold them.
    const inOrder = (one: Container, other: Container) => Node.inOrder(this.#holderOf(one), this.#holderOf(other));
    this.#front ??= this.addChild(new RenderLayer({ sortableChildren: true, sortFunction: inOrder }));
    this.#front.zIndex = FRONT;
    this.#front.attach(node);
    this.emit('lifted', node);
  }

  #holderOf(node: Container): Container {
    return !node.parent || node.parent === this.body ? node : this.#holderOf(node.parent);
  }

  /** The nodes that are drawn over all others here. */
  get lifted(): readonly Node[] {
    return (this.#front?.renderLayerChildren ?? []) as Node[];
  }

  /** Takes the node off its parent, without destroying it. */
  remove(): void {
    const parent = this.parentNode;
    if (!parent) return;
    if (scripts && this.#isLive) this.#live(false);
    this.removeFromParent();
    if (this.masks || this.erase) parent.takeShape();
    parent.arrange();
  }

  /** The node at a path of names: `find('Main.Detail.ExeBtn')`. A missing one is reported once by its path. */
  find<T extends Node = Node>(path: string): T | undefined {
    let node: Node | undefined = this;
    for (const name of path.split('.')) node = node?.child(name);
    if (!node) report(`No node at ${this.path}.${path}`);
    return node as T | undefined;
  }

  /** The child of this name, or undefined without a report. */
  child(name: string): Node | undefined {
    for (const child of this.body.children) if (child instanceof Node && child.#name === name) return child;
    return undefined;
  }

  /** The names from the root down to this node. */
  get path(): string {
    const parent = this.parentNode;
    return parent ? `${parent.path}.${this.#name}` : this.#name;
  }

  /** Shows a value of a record: objects set fields, and each control treats other values in its own way. */
  fill(value: unknown): void {
    if (typeof value === 'object') fillFields(this, value);
  }

  /** Destroys the node and all below it, with their tweens, timers and listeners. A second call is harmless. */
  override destroy(): void {
    if (this.destroyed) return;
    this.remove();
    for (const script of this.#scripts?.splice(0) ?? []) {
      scripts--;
      script.destroy();
    }
    for (const end of endings) end(this);
    const inside = this.body === this ? [...this.children] : [...this.body.children, ...this.children];
    this.body.removeChildren();
    for (const part of inside) part.destroy({ children: true, context: true });
    super.destroy();
  }

  // ---- scripts ----

  /** Gives the node a behaviour, which runs while the node is on the stage. */
  attach<S extends Script>(script: S): S {
    script.node = this;
    this.#scripts ??= [];
    this.#scripts.push(script);
    scripts++;
    if (this.#isLive) script.enter();
    return script;
  }

  get #isLive(): boolean {
    let node: Node | undefined = this;
    while (node && !node.isRoot) node = node.parentNode;
    return !!node;
  }

  /** Tells the scripts here and below that they came onto the stage, or left it. */
  #live(live: boolean): void {
    for (const script of [...(this.#scripts ?? [])]) live ? script.enter() : script.leave();
    for (const child of this.nodes) child.#live(live);
  }

  // ---- touch ----

  /** The deepest solid node under a point of this node's parent. */
  hit(x: number, y: number): Node | undefined {
    if (!this.mouseEnabled || !this.visible || this.culled || this.#veiled) return;
    // The renderer brings transforms up to date only when it draws; touches need them now.
    this.updateLocalTransform();
    const { a, b, c, d, tx, ty } = this.localTransform;
    const area = a * d - b * c;
    if (!area) return;
    const ownX = (d * (x - tx) - c * (y - ty)) / area;
    const ownY = (a * (y - ty) - b * (x - tx)) / area;
    const inBox = this.covers(ownX, ownY);
    if (this.clip && !inBox) return;
    const below = this.#hitBelow(ownX, ownY);
    if (below || this.mouseThrough) return below;
    return (this.hitArea ? (this.hitArea as HitArea).contains(ownX, ownY) : inBox) ? this : undefined;
  }

  /** Whether a point, in its own coordinates, is in its box. */
  protected covers(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height;
  }

  #hitBelow(x: number, y: number): Node | undefined {
    const { body } = this;
    const inner = body !== this;
    body.sortChildren();
    for (let i = body.children.length - 1; i >= 0; i--) {
      const child = body.children[i];
      const found = child instanceof Node && child.hit(inner ? x - body.x : x, inner ? y - body.y : y);
      if (found) return found;
    }
    return undefined;
  }
}

// PixiJS would forget the old order of children that are lifted for a while.
Node.prototype.sortChildren = function () {
  if (!this.sortDirty) return;
  this.sortDirty = false;
  this.children.sort(Node.inOrder);
};

declare module './prefab.ts' {
  interface Kinds {
    Node: typeof Node;
  }
}
kind('Node', Node);

/** Whether a node is the box of this name, or lies in it. */
export const isWithin = (node: Node | undefined, box: string): boolean =>
  node !== undefined && (node.name === box || isWithin(node.parentNode, box));
