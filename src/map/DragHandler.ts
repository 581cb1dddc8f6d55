import { game } from '../core/game.ts';
import { since } from '../core/since.ts';
import { frames, type Node, Script, stage, type Touch, tweens } from '../engine/index.ts';

export const DEFAULT_DRAG_CONFIG = {
  /** How near to the edge of the screen the map scrolls by itself, and how far in a frame at most. */
  edgeThreshold: 50,
  autoScrollSpeed: 15,
  minScale: 0.591,
  maxScale: 3,
  /** A finger that lifts sooner moves nothing, in milliseconds. */
  longPressDelay: 100,
} as const;

/** Shortest time between two steps of the map, in milliseconds. Frames may come early, and none is left out. */
const DRAG_THROTTLE = 8;

/** By ear two fingers swipe until the second one has lain this long, in milliseconds. */
const SWIPE_TIME = 500;

const NAMES_TASK = 'Home_BuildingName_Hide';

export interface DragOptions {
  /** Wheel and pinch change the scale. */
  readonly isAllowScale?: boolean;
  /** How far the map goes for each unit of one finger, and of two. */
  readonly _oneSwipeSpeed?: number;
  readonly _twoSwipeSpeed?: number;
  /** The map is never smaller than the view. */
  readonly covers?: boolean;
}

interface Point {
  readonly x: number;
  readonly y: number;
}

const within = (value: number, min: number, max: number): number => Math.min(Math.max(value, min), max);

/** Lets the player move a large map within a view, and come nearer to it. */
export class DragHandler extends Script {
  /** The map comes to meet what is moved to the edge of the screen. */
  autoScrollEnabled = false;
  #name = '';
  #viewport!: Node;
  /** The size of the viewport when the map was last fitted into it. */
  #size = { width: 0, height: 0 };
  #target!: Node;
  #options: DragOptions = {};
  #gridRoot?: Node;
  #allowDragSubObject = true;
  /** The last touch of the finger that landed on the map. */
  #finger?: Touch;
  /** Its first one, until the map follows it. */
  #press?: Touch;
  /** Where the fingers were when the map last followed them; nothing while it rests. */
  #last?: Point;
  #lastMove = 0;
  /** How far apart two fingers were; 0 while nobody pinches. */
  #pinch = 0;
  /** By ear: when the second finger landed. */
  #landed = 0;

  /** The finger that has landed on the map, where it is now. */
  get finger(): Touch | undefined {
    return this.#finger;
  }

  /** The target lies in the viewport and is moved there. */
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
    this.#size = { width: viewport.width, height: viewport.height };
    this.fit();
  }

  /** The layer on which something is moved. */
  setGridRoot(layer: Node): void {
    this.#gridRoot?.off('press', this.#pressGrid, this);
    this.#gridRoot = layer.on('press', this.#pressGrid, this);
  }

  /** Shows the map at a scale, with a point of it in the middle. The point is measured at this scale. */
  setScale(scale: number, { x, y }: Point): void {
    const { width, height } = this.#viewport;
    this.#target.scale.set(this.#inRange(scale));
    this.#moveTo(width / 2 - x, height / 2 - y);
  }

  /** Whether the map can be moved by what lies on it. */
  setAllowDragSubObject(isAllowed: boolean): void {
    this.#allowDragSubObject = isAllowed;
    // A node that is being moved on the map is told that the movement has ended.
    if (!isAllowed && this.#last) this.#target.emit('release', this.#finger);
    if (!isAllowed) this.#end();
    this.fit();
  }

  /** Something is moved under this finger. */
  followEdge(touch: Touch): void {
    this.#finger = touch;
    frames.once(DEFAULT_DRAG_CONFIG.longPressDelay, this, this.#startScroll, touch);
  }

  /** The player has turned the phone: what was in the middle stays there. */
  #resize(): void {
    const { width, height } = this.#viewport;
    this.#target.x += (width - this.#size.width) / 2;
    this.#target.y += (height - this.#size.height) / 2;
    this.#size = { width, height };
    this.fit();
  }

  /** Brings the map back into the view, after one of them changed its size. */
  fit(): void {
    const scale = this.#inRange(this.#target.scale.x);
    if (this.#options.covers) this.#target.scale.set(scale);
    this.#moveTo(this.#target.x, this.#target.y);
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
    // A machine that is busy drawing hears of the finger before the time is up.
    if (this.#press && touch.time - this.#press.time >= DEFAULT_DRAG_CONFIG.longPressDelay) this.#startPan();
    this.#finger = touch;
    // A step that is skipped here is made up for by the next one.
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
    if (this.#last || this.#pinch) stage.dropTap(id);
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

  /** By ear, two fingers may be a swipe during the first half second. They move the map after that. */
  #land({ fingers, time }: Touch): void {
    if (fingers.length === 2) this.#landed = time;
  }

  #moveByTwo({ fingers, time }: Touch): void {
    const [, finger] = fingers;
    if (!finger || fingers.length !== 2 || since(this.#landed, time) < SWIPE_TIME) return;
    if (this.#last) this.#follow(finger, this.#options._twoSwipeSpeed);
    else if (this.#isSeenAt(finger)) this.#last = finger;
  }

  /** Whether the map is what shows at a point. By ear something lies over everything and keeps touches away. */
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
    // One of them may lie still, and taps nothing either.
    for (const { id } of fingers) stage.dropTap(id);
    if (this.#pinch) this.#zoom(apart > this.#pinch ? 1.02 : 0.98, { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
    this.#pinch = apart;
  }

  // ---- scale and place ----

  #zoomByWheel(touch: unknown): void {
    const { wheel, x, y } = touch as Touch;
    if (this.#options.isAllowScale) this.#zoom(wheel < 0 ? 0.9 : 1.1, { x, y });
  }

  /** The point of the map that lies here stays here. */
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
    const [roomX, roomY] = [this.#viewport.width - width * scale.x, this.#viewport.height - height * scale.y];
    this.#target.x = within(x, Math.min(roomX, 0), Math.max(roomX, 0));
    this.#target.y = within(y, Math.min(roomY, 0), Math.max(roomY, 0));
    this.#target.emit('moved');
  }

  // ---- the edge of the screen ----

  #pressGrid(touch: Touch): void {
    if (touch.target === this.#gridRoot && this.autoScrollEnabled) this.followEdge(touch);
  }

  #startScroll({ fingers }: Touch): void {
    if (fingers.length === 1 && this.#finger) frames.each(this, this.#scroll);
  }

  #scroll(): void {
    if (!this.#finger || !this.autoScrollEnabled) return;
    const dx = pullAt(this.#finger.x, stage.width);
    const dy = pullAt(this.#finger.y, stage.height);
    if (!dx && !dy) return;
    const speed = this.#options._oneSwipeSpeed || 1;
    tweens.stop(this.#target);
    this.#moveTo(this.#target.x + dx * speed, this.#target.y + dy * speed);
    this.#target.emit('scrolled', this.#finger);
  }
}

/** How far the map comes in a frame to meet a finger near the edge of the screen. */
function pullAt(at: number, length: number): number {
  const { edgeThreshold: near, autoScrollSpeed: speed } = DEFAULT_DRAG_CONFIG;
  if (at < near) return speed * (1 - at / near);
  return at > length - near ? (-speed * (at - (length - near))) / near : 0;
}
