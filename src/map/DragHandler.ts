import { game } from '../core/game.ts';
import { since } from '../core/since.ts';
import { frames, type Node, type Point, Script, stage, type Touch, tweens } from '../engine/index.ts';

export const DEFAULT_DRAG_CONFIG = {
  /** The distance from the screen's edge at which the map scrolls by itself, and its longest step in a usual frame. */
  edgeThreshold: 50,
  autoScrollSpeed: 15,
  minScale: 0.591,
  maxScale: 3,
  /** Milliseconds for which a finger has to lie before it moves the map. */
  longPressDelay: 100,
} as const;

/** The shortest time between two steps of the map in milliseconds: less than a frame, so that early frames count. */
const DRAG_THROTTLE = 8;

/** In play by ear, milliseconds for which two fingers may still be a swipe. */
const SWIPE_TIME = 500;

const NAMES_TASK = 'Home_BuildingName_Hide';

export interface DragOptions {
  /** Wheel and pinch change the scale. */
  readonly isAllowScale?: boolean;
  /** The map's way for each unit that one finger moves, and two. */
  readonly _oneSwipeSpeed?: number;
  readonly _twoSwipeSpeed?: number;
  /** The map is never smaller than the view. */
  readonly covers?: boolean;
}

/** A part of the map or of the screen, by its edges: for the map, what the player sees of it, in its own units. */
export interface View {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export const within = (value: number, min: number, max: number): number => Math.min(Math.max(value, min), max);

/** Lets the player move a large map within a view, and come nearer to it. */
export class DragHandler extends Script {
  /** The map scrolls when something is moved to the edge of the screen. */
  autoScrollEnabled = false;
  #name = '';
  #viewport!: Node;
  #target!: Node;
  #options: DragOptions = {};
  #gridRoot?: Node;
  #allowDragSubObject = true;
  /** The last touch of the finger that landed on the map. */
  #finger?: Touch;
  /** Its first touch, until the map follows it. */
  #press?: Touch;
  /** The place of the fingers at the last step of the map; undefined while it rests. */
  #last?: Point;
  #lastMove = 0;
  /** The distance of two fingers; 0 without a pinch. */
  #pinch = 0;
  /** What the player chose to see, if the map has not moved since the screen changed its shape. */
  #sight?: Point & { readonly scale: number };
  /** In play by ear, the time at which the second finger landed. */
  #landed = 0;

  /** The finger that moves the map, at its present place. */
  get finger(): Touch | undefined {
    return this.#finger;
  }

  /** The target lies in the viewport, which fills the screen, and is moved there. */
  init(name: string, viewport: Node, target: Node, options: DragOptions = { isAllowScale: true }): void {
    this.#name = name;
    this.#viewport = viewport;
    this.#target = target;
    this.#options = options;
    target.on('press', this.#begin, this);
    target.on('move', this.#zoomByFingers, this);
    target.on('wheel', this.#zoomByWheel, this);
    stage.on('press', this.#land, this);
    stage.on('move', this.#move, this);
    stage.on('drag', this.#dropTap, this);
    stage.on('release', this.#end, this);
    stage.on('resize', this.#resize, this);
    viewport.resize(stage.width, stage.height);
    viewport.layout = { centerX: 0, centerY: 0 };
    this.fit();
  }

  /** The layer on which buildings are moved. */
  setGridRoot(layer: Node): void {
    this.#gridRoot?.off('press', this.#pressGrid, this);
    this.#gridRoot = layer.on('press', this.#pressGrid, this);
  }

  /**
   * Shows the map at a scale, with a point of it in the middle. The point is measured at this scale, also where the
   * map must be larger to fill the view.
   */
  setScale(scale: number, { x, y }: Point): void {
    const { width, height } = this.#viewport;
    const next = this.#inRange(scale);
    const growth = next / scale;
    this.#target.scale.set(next);
    this.#moveTo(width / 2 - x * growth, height / 2 - y * growth);
  }

  /** Whether the player can move the map by a finger on something that lies on it. */
  setAllowDragSubObject(isAllowed: boolean): void {
    this.#allowDragSubObject = isAllowed;
    // A node that is being moved on the map hears that the movement has ended.
    if (!isAllowed && this.#last) this.#target.emit('release', this.#finger);
    if (!isAllowed) this.#end();
    this.fit();
  }

  /** This finger moves something, so the map scrolls when it comes near the edge. */
  followEdge(touch: Touch): void {
    this.#finger = touch;
    frames.once(DEFAULT_DRAG_CONFIG.longPressDelay, this, this.#startScroll, touch);
  }

  /** After the player has turned the phone, the same point is in the middle. Turned back, it shows the same as before. */
  #resize(): void {
    const { x, y, scale } = this.#target;
    const { width, height } = this.#viewport;
    const middle = { x: (width / 2 - x) / scale.x, y: (height / 2 - y) / scale.y };
    this.#viewport.resize(stage.width, stage.height);
    const sight = this.#sight ?? { ...middle, scale: this.#options.isAllowScale ? scale.x : 1 };
    this.setScale(sight.scale, { x: sight.x * sight.scale, y: sight.y * sight.scale });
    this.#sight = sight;
  }

  /** Keeps the map in the view after one of them changed its size. */
  fit(): void {
    const scale = this.#inRange(this.#target.scale.x);
    if (this.#options.covers) this.#target.scale.set(scale);
    const sight = this.#sight;
    this.#moveTo(this.#target.x, this.#target.y);
    this.#sight = sight;
  }

  override destroy(): void {
    stage.offAll(this);
    frames.clearAll(this);
    this.#gridRoot?.off('press', this.#pressGrid, this);
    this.#target.off('press', this.#begin, this);
    this.#target.off('move', this.#zoomByFingers, this);
    this.#target.off('wheel', this.#zoomByWheel, this);
  }

  // ---- one finger ----

  #begin(touch: Touch): void {
    if (game.AccessHandler.isAccessibility) return;
    this.#finger = touch;
    if (!this.#allowDragSubObject && touch.target !== this.#target) return;
    this.#press = touch;
    frames.once(DEFAULT_DRAG_CONFIG.longPressDelay, this, this.#startPan);
  }

  #startPan(): void {
    const isAlone = this.#press?.fingers.length === 1;
    this.#press = undefined;
    frames.clear(this, this.#startPan);
    if (!isAlone) return;
    this.#last = this.#finger;
    if (this.#name !== 'Home') return;
    game.TimerManager.removeTask(NAMES_TASK);
    game.TimerManager.addTimeout(NAMES_TASK, 100, () => this.#showNames(true));
  }

  #move(touch: Touch): void {
    if (game.AccessHandler.isAccessibility) return this.#moveByTwo(touch);
    if (touch.id !== this.#finger?.id) return;
    // A busy machine reports the finger before the timer runs.
    if (this.#press && touch.time - this.#press.time >= DEFAULT_DRAG_CONFIG.longPressDelay) this.#startPan();
    this.#finger = touch;
    // The next step makes up for a skipped one.
    if (touch.fingers.length > 1 || touch.time - this.#lastMove < DRAG_THROTTLE) return;
    this.#lastMove = touch.time;
    this.#follow(touch, this.#options._oneSwipeSpeed);
  }

  #follow({ x, y }: Point, speed?: number): void {
    if (!this.#last) return;
    const [dx, dy] = [x - this.#last.x, y - this.#last.y];
    this.#last = { x, y };
    this.#moveTo(this.#target.x + dx * (speed || 1), this.#target.y + dy * (speed || 1));
  }

  /** A finger that has moved the map taps nothing on it. */
  #dropTap({ id }: Touch): void {
    if (this.#pinch) stage.dropTap(id);
    else if (this.#last) stage.carry(id);
  }

  /** A finger has lifted. */
  #end(): void {
    if (!this.#finger && !this.#last) return;
    frames.clearAll(this);
    this.#finger = undefined;
    this.#press = undefined;
    this.#last = undefined;
    this.#lastMove = 0;
    this.#pinch = 0;
    if (this.#name !== 'Home') return;
    game.TimerManager.removeTask(NAMES_TASK);
    this.#showNames(false);
  }

  #showNames(isShown: boolean): void {
    game.BuildingManager.getUtil('Home')?.showBuildingNames(isShown);
  }

  // ---- two fingers ----

  /** In play by ear, two fingers may be a swipe in the first half second. After that they move the map. */
  #land({ fingers, time }: Touch): void {
    if (fingers.length === 2) this.#landed = time;
  }

  #moveByTwo({ fingers, time }: Touch): void {
    const [, finger] = fingers;
    if (!finger || fingers.length !== 2 || since(this.#landed, time) < SWIPE_TIME) return;
    if (this.#last) this.#follow(finger, this.#options._twoSwipeSpeed);
    else if (this.#isSeenAt(finger)) this.#last = finger;
  }

  /** Whether the map is visible at a point. In play by ear a blocker takes the touches, so they don't tell. */
  #isSeenAt({ x, y }: Point): boolean {
    let node = game.Main.canvas.hit(x, y);
    while (node && node !== this.#viewport) node = node.parentNode;
    return node !== undefined;
  }

  #zoomByFingers({ fingers }: Touch): void {
    const [a, b] = fingers;
    if (!this.#options.isAllowScale || game.AccessHandler.isAccessibility) return;
    if (!a || !b || fingers.length > 2) {
      this.#pinch = 0;
      return;
    }
    const apart = Math.hypot(a.x - b.x, a.y - b.y);
    // One of the fingers may lie still. It doesn't tap either.
    for (const { id } of fingers) stage.dropTap(id);
    if (this.#pinch) this.#zoom(apart > this.#pinch ? 1.02 : 0.98, { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
    this.#pinch = apart;
  }

  // ---- scale and place ----

  #zoomByWheel(touch: unknown): void {
    const { wheel, x, y } = touch as Touch;
    if (this.#options.isAllowScale) this.#zoom(wheel < 0 ? 0.9 : 1.1, { x, y });
  }

  /** The point under the fingers stays where it is. */
  #zoom(factor: number, point: Point): void {
    const { x, y } = this.#viewport.fromStage(point.x, point.y);
    const before = this.#target.scale.x;
    const scale = this.#inRange(before * factor);
    this.#target.scale.set(scale);
    this.#moveTo(x - ((x - this.#target.x) * scale) / before, y - ((y - this.#target.y) * scale) / before);
  }

  #inRange(scale: number): number {
    const { minScale, maxScale } = DEFAULT_DRAG_CONFIG;
    const { width, height } = this.#viewport;
    const covering = this.#options.covers ? Math.max(width / this.#target.width, height / this.#target.height) : 0;
    return within(scale, Math.max(minScale, covering), maxScale);
  }

  /** A map that is larger than the view fills it; a smaller one stays inside. */
  #moveTo(x: number, y: number): void {
    const { width, height, scale } = this.#target;
    const view = this.#viewport;
    const [roomX, roomY] = [view.width - width * scale.x, view.height - height * scale.y];
    const left = within(x, Math.min(roomX, 0), Math.max(roomX, 0));
    const top = within(y, Math.min(roomY, 0), Math.max(roomY, 0));
    this.#sight = undefined;
    Object.assign(this.#target, { x: left, y: top });
    const seen: View = {
      left: -left / scale.x,
      top: -top / scale.y,
      right: (view.width - left) / scale.x,
      bottom: (view.height - top) / scale.y,
    };
    this.#target.emit('moved', seen);
  }

  // ---- the edge of the screen ----

  #pressGrid(touch: Touch): void {
    if (touch.target === this.#gridRoot && this.autoScrollEnabled) this.followEdge(touch);
  }

  #startScroll({ fingers }: Touch): void {
    if (fingers.length === 1 && this.#finger) frames.each(this, this.#scroll);
  }

  #scroll(passed: number): void {
    if (!this.#finger || !this.autoScrollEnabled) return;
    const dx = pullAt(this.#finger.x, stage.width);
    const dy = pullAt(this.#finger.y, stage.height);
    if (!dx && !dy) return;
    // A phone that saves power draws fewer frames.
    const speed = ((this.#options._oneSwipeSpeed || 1) * passed) / frames.length;
    tweens.stop(this.#target);
    this.#moveTo(this.#target.x + dx * speed, this.#target.y + dy * speed);
    this.#target.emit('scrolled', this.#finger);
  }
}

/** The step of the map in a usual frame, for a finger near the edge of the screen. A mouse may also have left the window. */
function pullAt(place: number, length: number): number {
  const { edgeThreshold: near, autoScrollSpeed: speed } = DEFAULT_DRAG_CONFIG;
  const at = within(place, 0, length);
  if (at < near) return speed * (1 - at / near);
  return at > length - near ? (-speed * (at - (length - near))) / near : 0;
}
