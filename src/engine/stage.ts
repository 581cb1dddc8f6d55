import { clock } from './clock.ts';
import { Events } from './events.ts';
import { endings, Node } from './node.ts';

/** The space in which every screen is laid out. */
export const DESIGN = { width: 720, height: 1560 } as const;

/** Whether a node lies over the whole design, so a player who taps it has aimed at nothing. */
export const isGround = ({ width, height }: { readonly width: number; readonly height: number }): boolean =>
  width >= DESIGN.width && height >= DESIGN.height;

/** A finger never lies quite still. It drags once it has moved this far from its landing, on either axis. */
export const STILL = 16;

/** A trembling finger may move this far in a tap. */
const TREMBLE = 32;

/** It may even slide this far where nothing moves along with it. */
const SLIDE = 60;

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Finger extends Point {
  readonly id: number;
}

/** Every movement is a `move`; that of a finger which has left its place is a `drag` too, and ends in `dragEnd`. */
type TouchKind = 'press' | 'move' | 'release' | 'tap' | 'drag' | 'dragEnd' | 'leave' | 'wheel';

/** An event of a finger or the mouse. The deepest solid node hears it, then its ancestors, then the stage. */
export interface Touch {
  readonly type: TouchKind;
  /** The finger; the mouse counts as one. */
  readonly id: number;
  readonly x: number;
  readonly y: number;
  /** The deepest solid node under the finger. */
  readonly target?: Node;
  /** All fingers down, in the order in which they landed. */
  readonly fingers: readonly Finger[];
  /** The turn of the wheel: above 0 is away from the player, which scrolls up; 0 for all else. */
  readonly wheel: number;
  /** The system took the finger for a gesture of its own, so it ends none of the game's. */
  readonly lost: boolean;
  /** The time of the event in milliseconds. A busy machine reports it later. */
  readonly time: number;
}

interface Pressed {
  readonly id: number;
  x: number;
  y: number;
  readonly startX: number;
  readonly startY: number;
  over?: Node;
  /** The node on which the finger landed, for which a tap counts. */
  target?: Node;
  /** The place on that node. */
  readonly spot: Point;
  drags: boolean;
  /** The node under the finger moves along with it. */
  carries?: boolean;
}

/** The root of all nodes, with the touches and the events that belong to no single node. */
class Stage extends Events {
  root = this.#newRoot();
  #isByEar = true;
  /** The time of the last touch. */
  touched = 0;
  #fingers = new Map<number, Pressed>();
  /** The time of the touch that is being reported, if one is. */
  #time?: number;
  /** The time since which the present screen shows. */
  #renewed = 0;

  /** In play by ear, keys touch the middle of the stage, and fingers find areas that are only for them. */
  get isByEar(): boolean {
    return this.#isByEar;
  }
  set isByEar(isByEar: boolean) {
    this.#isByEar = isByEar;
    this.raise('sense');
  }

  get width(): number {
    return this.root.width;
  }

  get height(): number {
    return this.root.height;
  }

  get isTouched(): boolean {
    return this.#fingers.size > 0;
  }

  /** The time that counts for the player: that of the touch being reported, otherwise the present. */
  get moment(): number {
    return this.#time ?? clock.now;
  }

  /** The node at a path from the root: `find('root.Scene2D.Other.A11yBox')`. */
  find<T extends Node = Node>(path: string): T | undefined {
    return this.root.find<T>(path.replace(/^root\./, ''));
  }

  /** Fits the stage to a screen, which gets more width or height than the design. Returns the pixels of a unit. */
  fit(width: number, height: number): number {
    // A hidden page has no size.
    const scale = Math.min(width / DESIGN.width, height / DESIGN.height) || 1;
    this.root.resize(width / scale, height / scale);
    this.raise('resize');
    return scale;
  }

  /** Reports a finger. `cancel`: the system takes it away. On a busy machine it may have landed on the last screen. */
  touch(type: 'down' | 'move' | 'up' | 'cancel', id: number, x: number, y: number, time = clock.now): void {
    this.#time = this.touched = time;
    try {
      if (type === 'down') (time >= this.#renewed || this.#renewed > clock.now) && this.#down(id, x, y);
      else if (type === 'move') this.#move(id, x, y);
      else this.#up(id, x, y, type === 'cancel');
    } finally {
      this.#time = undefined;
    }
  }

  /** A new screen shows. Earlier touches were meant for the last one. */
  renew(): void {
    this.#renewed = clock.now;
  }

  /** No finger touches any more. Its end may never have been reported. */
  lift(): void {
    for (const { id, x, y } of [...this.#fingers.values()]) this.#up(id, x, y, true);
  }

  wheel(x: number, y: number, wheel: number): void {
    this.#tell('wheel', -1, x, y, this.root.hit(x, y), { wheel });
  }

  /** For things that move with the finger, such as the cells of a list: its release will be no tap. */
  dropTap(id: number): void {
    const finger = this.#fingers.get(id);
    if (!finger || finger.carries) return;
    for (const node of lineage(finger.target)) node.emit('drop');
    finger.target = undefined;
    finger.carries = true;
  }

  /** The same for things that have just begun to move: a finger that only trembles still taps. */
  carry(id: number): void {
    const finger = this.#fingers.get(id);
    if (finger && wayOf(finger) > TREMBLE) this.dropTap(id);
  }

  /** Removes all nodes, listeners and fingers, for a new game. */
  reset(): void {
    const { width, height } = this;
    this.root.destroy();
    this.root = this.#newRoot(width, height);
    this.#fingers.clear();
    this.clear();
  }

  #newRoot(width: number = DESIGN.width, height: number = DESIGN.height): Node {
    const root = new Node();
    root.name = 'root';
    root.isRoot = true;
    root.resize(width, height);
    return root;
  }

  #down(id: number, x: number, y: number): void {
    const target = this.root.hit(x, y);
    const spot = (target ?? this.root).fromStage(x, y);
    this.#fingers.set(id, { id, x, y, startX: x, startY: y, target, spot, over: target, drags: false });
    this.#tell('press', id, x, y, target);
  }

  #move(id: number, x: number, y: number): void {
    const finger = this.#fingers.get(id);
    if (finger?.x === x && finger.y === y) return;
    if (!finger) return this.#tell('move', id, x, y, this.root.hit(x, y));
    finger.x = x;
    finger.y = y;
    const carried = finger.carries && !finger.over?.destroyed ? finger.over : undefined;
    const target = carried ?? this.#below(finger);
    finger.drags ||= wayOf(finger) > STILL;
    this.#leave(finger, target);
    this.#tell('move', id, x, y, target);
    if (finger.drags) this.#tell('drag', id, x, y, target);
  }

  #up(id: number, x: number, y: number, lost: boolean): void {
    const finger = this.#fingers.get(id);
    if (!finger) return;
    this.#fingers.delete(id);
    // Something may have moved under the finger since its last movement.
    const target = this.#below(Object.assign(finger, { x, y }));
    this.#leave(finger, target);
    this.#tell('release', id, x, y, target, { lost });
    if (finger.drags) this.#tell('dragEnd', id, x, y, target, { lost });
    if (!lost && target && target === finger.target && !target.destroyed) this.#tell('tap', id, x, y, target);
  }

  /** The node that a finger touches: the first one, even if the finger slides a little off it, or if it drifts away. */
  #below(finger: Pressed): Node | undefined {
    const { target, spot } = finger;
    if (target && !target.destroyed && wayOf(finger) <= SLIDE) {
      const { x, y } = target.toStage(spot.x, spot.y);
      if (this.root.hit(x, y) === target) return target;
    }
    return this.root.hit(finger.x, finger.y);
  }

  /** Tells the nodes that the finger no longer touches. */
  #leave(finger: Pressed, now: Node | undefined): void {
    const { id, x, y, over } = finger;
    if (over === now) return;
    finger.over = now;
    const still = new Set(lineage(now));
    const touch = this.#touch('leave', id, x, y, over);
    for (const node of lineage(over)) if (!still.has(node)) node.emit('leave', touch);
  }

  #tell(type: TouchKind, id: number, x: number, y: number, target?: Node, more?: Partial<Touch>): void {
    const touch = this.#touch(type, id, x, y, target, more);
    for (const node of lineage(target)) if (!node.destroyed) node.emit(type, touch);
    this.raise(type, touch);
  }

  #touch(type: TouchKind, id: number, x: number, y: number, target?: Node, more?: Partial<Touch>): Touch {
    const fingers = Array.from(this.#fingers.values(), (finger) => ({ id: finger.id, x: finger.x, y: finger.y }));
    return { type, id, x, y, target, fingers, wheel: 0, lost: false, time: this.moment, ...more };
  }
}

/** The distance from its landing, on the longer axis. */
const wayOf = ({ x, y, startX, startY }: Pressed): number => Math.max(Math.abs(x - startX), Math.abs(y - startY));

/** A node and its ancestors. */
function lineage(node: Node | undefined): Node[] {
  const line: Node[] = [];
  for (let n = node; n; n = n.parentNode) line.push(n);
  return line;
}

export const stage = new Stage();
endings.push((node) => stage.offAll(node));
