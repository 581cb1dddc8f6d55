import { type Container, RenderLayer } from 'pixi.js';
import { frames } from './frames.ts';
import { Look } from './look.ts';
import { type FieldType, kind } from './prefab.ts';
import { fillFields } from './redraw.ts';
import { report } from './report.ts';
import type { Script } from './script.ts';
import { tweens } from './tweens.ts';

/** A shape that takes touches, in the node's own coordinates. */
export interface HitArea {
  contains(x: number, y: number): boolean;
}

/** Ends what others keep for a node: its tweens, timers and listeners. Whoever keeps something adds itself. */
export const endings: ((node: Node) => void)[] = [
  (node) => frames.clearAll(node),
  (node) => tweens.stop(node),
  (node) => tweens.stop(node.scale),
];

/** Only what is in the player's hand may have a higher `zOrder` than what was lifted. */
const FRONT = 1e8;

/** Whether it would be drawn if its parent were: PixiJS has a bit for each reason why not. */
const isShown = ({ localDisplayStatus }: Container): boolean => localDisplayStatus === 0b111;

/** Counts the nodes that came to lie on top of their siblings. */
let ranks = 0;

/** How many scripts live; without any, nobody needs to know which nodes are on the stage. */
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

  /** What the node stands for: the record that filled it. */
  // biome-ignore lint/suspicious/noExplicitAny: whoever fills a node knows its record
  dataSource: any;
  /** False takes the node and all below it out of the way of touches. */
  mouseEnabled = true;
  /** True lets touches pass where no child is hit; a node to be pressed itself is solid, so false. */
  mouseThrough = true;
  /** True for the root of the stage: the scripts of all that hangs on it run. */
  isRoot = false;
  #name = '';
  /** Its rank among the siblings, which holds where their `zOrder` is the same. */
  #rank = 0;
  #scripts?: Script[];
  /** Draws what was lifted. */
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
    const before = this.#countBelow();
    this._zIndex = order;
    // PixiJS gathers all that it draws anew for each order that changes; whoever walks mostly passes nobody in sight.
    if (this.#countBelow() !== before) this.depthOfChildModified();
    else if (this.parent) this.parent.sortableChildren = this.parent.sortDirty = true;
  }

  /** How many siblings it is drawn over. Where PixiJS gathers all anyway, nobody need count. */
  #countBelow(): number {
    if (!isShown(this) || this.parentRenderGroup?.structureDidChange !== false) return 0;
    return this.parent?.children.filter((other) => isShown(other) && Node.#inOrder(this, other) > 0).length ?? 0;
  }

  static #inOrder(one: Container, other: Container): number {
    const rank = (child: Container) => (child instanceof Node ? child.#rank : 0);
    return one.zIndex - other.zIndex || rank(one) - rank(other);
  }

  static {
    // PixiJS would forget the old order of children that are raised for a while.
    Node.prototype.sortChildren = function () {
      if (!this.sortDirty) return;
      this.sortDirty = false;
      this.children.sort(Node.#inOrder);
    };
  }

  /** Whether what it shows itself is still on its way. */
  get isComing(): boolean {
    return false;
  }

  /** Whether everything that is to be seen in it is here. */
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
    // PixiJS only looks at orders that change among siblings.
    if (child.zIndex) this.body.sortableChildren = this.body.sortDirty = true;
    this.settle(child);
    if (child.masks || child.erase) this.takeShape();
    if (comes && scripts && this.#isLive) child.#live(true);
    return child;
  }

  /** Draws a node that hangs further down over all that is here. Its place, and who is touched, stay as they are. */
  lift(node: Node): void {
    this.#front ??= this.addChild(new RenderLayer());
    this.#front.zIndex = FRONT;
    this.#front.attach(node);
  }

  /** Takes the node off its parent; it lives on. */
  remove(): void {
    const parent = this.parentNode;
    if (!parent) return;
    if (scripts && this.#isLive) this.#live(false);
    this.removeFromParent();
    if (this.masks || this.erase) parent.takeShape();
    parent.arrange();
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
    for (const child of this.body.children) if (child instanceof Node && child.#name === name) return child;
    return undefined;
  }

  /** The names from the root down to this node. */
  get path(): string {
    const parent = this.parentNode;
    return parent ? `${parent.path}.${this.#name}` : this.#name;
  }

  /** Shows a value of a record: an object sets fields, and each control has its own way with others. */
  fill(value: unknown): void {
    if (typeof value === 'object') fillFields(this, value);
  }

  /** Ends the node and all below it, with their tweens, timers and listeners. Twice is harmless. */
  override destroy(): void {
    if (this.destroyed) return;
    this.remove();
    for (const script of this.#scripts?.splice(0) ?? []) {
      scripts--;
      script.destroy();
    }
    for (const end of endings) end(this);
    const inside = [...new Set([...this.body.children, ...this.children])];
    this.body.removeChildren();
    for (const part of inside) part.destroy({ children: true, context: true });
    super.destroy();
  }

  // ---- scripts ----

  /** Gives the node a behaviour, which runs while the node hangs on the stage. */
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
    if (!this.mouseEnabled || !this.visible || this.culled) return;
    // The renderer brings transforms up to date only when it draws; touches need them now.
    this.updateLocalTransform();
    const { a, b, c, d, tx, ty } = this.localTransform;
    const area = a * d - b * c;
    if (!area) return;
    const ownX = (d * (x - tx) - c * (y - ty)) / area;
    const ownY = (a * (y - ty) - b * (x - tx)) / area;
    const inBox = ownX >= 0 && ownY >= 0 && ownX < this.width && ownY < this.height;
    if (this.clip && !inBox) return;
    const below = this.#hitBelow(ownX, ownY);
    if (below || this.mouseThrough) return below;
    return (this.hitArea ? (this.hitArea as HitArea).contains(ownX, ownY) : inBox) ? this : undefined;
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

declare module './prefab.ts' {
  interface Kinds {
    Node: typeof Node;
  }
}
kind('Node', Node);
