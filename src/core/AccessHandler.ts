import { clock, device, frames, type Node, type Stop, stage, type Touch } from '../engine/index.ts';
import { Direction } from './Direction.ts';
import { game } from './game.ts';
import { Say, Sound } from './named.gen.ts';
import type { Gesture, PanelControl } from './PanelControl.ts';
import { since } from './since.ts';
import { readStored, writeStored } from './storedRecord.ts';
import { TouchType } from './TouchType.ts';
import { whenHeld } from './whenHeld.ts';

// Times in milliseconds, distances in units of the stage.
/** Some hands need this long between the taps of a double tap. A single tap is told only then. */
const DOUBT_TIME = 500;
const CLICK_COOLDOWN = 300;
const LONG_PRESS_TIME = 500;
/** A finger that moves this long after it landed explores and no longer swipes. */
const SWIPE_TIME = 500;
const SWIPE_COOLDOWN = 100;
/** A trembling finger slips this far in a tap. It is still far from a swipe. */
const TAP_SLOP = 60;
const SWIPE_THRESHOLD = 120;

const STORAGE_KEY = 'AccessHandler_Settings';
const readSettings = () => readStored(STORAGE_KEY, { a11yMask: true });

interface Landing {
  readonly x: number;
  readonly y: number;
  readonly time: number;
  /** The farthest distance of the finger from its landing. */
  way: number;
}

interface Swipe {
  /** The finger that went this way. */
  readonly id: number;
  readonly direction: Direction;
}

/** Up and down take 60 degrees each, left and right 120. */
function directionOf(dx: number, dy: number): Direction {
  const angle = (Math.atan2(dy, dx) * 180) / Math.PI;
  if (angle >= -60 && angle <= 60) return Direction.Right;
  if (angle > 60 && angle < 120) return Direction.Down;
  return angle >= -120 && angle < -60 ? Direction.Up : Direction.Left;
}

/** Turns touches anywhere on the screen into the gestures of play by ear. */
export class AccessHandler {
  readonly #blocker: Node;
  #receiver?: PanelControl;
  #type = TouchType.Accessibility;
  #a11yMask = readSettings()?.a11yMask === true;

  /** The latest press. */
  #start?: Touch;
  /** Fingers that may still make a gesture. */
  readonly #landings = new Map<number, Landing>();
  #isMove = false;
  #isLongPress = false;
  #stopLongPress?: Stop;

  #lastClickTime = 0;
  /** What a double tap would have chosen at the last press, and at the first tap of a double tap. */
  #pressed?: string;
  #meant?: string;
  #cooldownStart = 0;
  #stopClick?: Stop;

  /** The swipe that counts if a finger lifts now. */
  #swipe?: Swipe;
  #lastSwipeTime = 0;
  /** The node that exploring announced last, and what a double tap then meant. As long as it does, the node stays silent. */
  #lastTouchObject?: Node;
  #found?: string;
  /** The number of the speech that asked the player to wait for the server, since input is locked. */
  #askedToWait?: number;

  /** The blocker lies over everything and keeps touches from the nodes below. */
  constructor(blocker: Node | undefined) {
    if (!blocker)
      throw new Error('AccessHandler.getInstance():box cannot be null when creating the instance for the first time.');
    this.#blocker = blocker;
    this.setTouchType(TouchType.Accessibility);
    stage.on('press', this.#onPress, this);
    stage.on('release', this.#onRelease, this);
    stage.on('drag', this.#onDrag, this);
    stage.on('dragEnd', this.#onDragEnd, this);
  }

  get isAccessibility(): boolean {
    return game.TouchHandler.operationMode === TouchType.Accessibility;
  }

  /** The panel that hears the gestures. */
  setControllor(receiver: PanelControl): void {
    if (receiver !== this.#receiver) this.#forgetTouches();
    this.#receiver = receiver;
    this.#lastTouchObject = undefined;
  }

  /** A gesture that began on one panel is forgotten on the next. */
  #forgetTouches(): void {
    this.#start = undefined;
    this.#landings.clear();
    this.#lastClickTime = 0;
    this.#stopClick?.();
    this.#stopLongPress?.();
  }

  /** None in play by sight. */
  getTouchType(): TouchType {
    return this.#type;
  }

  setTouchType(type: TouchType): void {
    this.#type = type;
    if (type !== TouchType.Lock) this.#endWait();
    this.setBlockerEnabled(type !== TouchType.None && type !== TouchType.Common);
    this.#drawCurtain();
  }

  setBlockerEnabled(on: boolean): void {
    this.#blocker.mouseEnabled = on;
  }

  /** The screen curtain: a black cover for players who don't look at the screen. It shows in play by ear only. */
  get a11yMask(): boolean {
    return this.#a11yMask;
  }
  set a11yMask(on: boolean) {
    this.#a11yMask = on;
    if (this.isAccessibility) writeStored(STORAGE_KEY, { ...readSettings(), a11yMask: on });
    this.#drawCurtain();
  }

  #drawCurtain(): void {
    const { name, userAgent } = device.system;
    const isPhone = name !== 'desktop' || /Android|iPhone|iPad|iPod/i.test(userAgent);
    // Players by ear need no smooth pictures, and this saves the phone's battery.
    frames.slow = this.isAccessibility && isPhone;
    const curtain = stage.find('root.Scene2D.BlackMask');
    if (!curtain) return;
    curtain.visible = this.isAccessibility && this.#a11yMask;
    curtain.alpha = !isPhone && this.#a11yMask ? 0.5 : 1;
    // Nodes behind the black curtain aren't drawn. A finger still finds them.
    const hides = curtain.visible && curtain.alpha === 1;
    for (const node of curtain.parentNode?.nodes ?? []) if (node !== curtain) node.renderable = !hides;
  }

  #onPress(touch: Touch): void {
    this.#start = touch;
    this.#isLongPress = false;
    if (touch.fingers.length === 1) this.#landings.clear();
    if (this.isAccessibility) this.#pressed = this.#receiver?.choice;
    if (this.#pressed !== this.#found) this.#lastTouchObject = undefined;
    this.#landings.set(touch.id, { x: touch.x, y: touch.y, time: touch.time, way: 0 });
    if (touch.fingers.length !== 1) return;
    this.#isMove = false;
    this.#stopLongPress?.();
    this.#stopLongPress = whenHeld(LONG_PRESS_TIME, () => {
      this.#stopLongPress = undefined;
      if (!this.#isMove) this.#report('oneLongPressEvent');
    });
  }

  #onDrag(touch: Touch): void {
    this.#isMove = true;
    const landing = this.#landings.get(touch.id);
    if (!landing || since(this.#lastSwipeTime, touch.time) < SWIPE_COOLDOWN) return;
    landing.way = Math.max(landing.way, Math.hypot(touch.x - landing.x, touch.y - landing.y));
    if (since(landing.time, touch.time) < SWIPE_TIME) this.#measure(touch, landing);
    else this.#explore(touch);
  }

  /** Each finger is measured from its own landing, so that another one, or the palm, doesn't disturb it. */
  #measure({ id, x, y }: Touch, landing: Landing): void {
    const dx = x - landing.x;
    const dy = y - landing.y;
    if (dx * dx + dy * dy >= SWIPE_THRESHOLD ** 2) this.#swipe = { id, direction: directionOf(dx, dy) };
    else if (this.#swipe?.id === id) this.#swipe = undefined;
  }

  #explore({ x, y, fingers }: Touch): void {
    if (this.#type === TouchType.Lock) console.log('Lock oneTouchEvent');
    if (this.#type !== TouchType.Accessibility && this.#type !== TouchType.Joystick) return;
    if (fingers.length > 1) return;
    this.#swipe = undefined;
    const target = this.#below(x, y);
    if (target === this.#lastTouchObject) return;
    this.#lastTouchObject = target;
    const receiver = target && this.#hearing('oneClickEvent');
    if (!receiver) return;
    receiver.explore(target);
    this.#found = receiver.choice;
  }

  /** The blocker is switched off only for this look, so that no other finger reaches the nodes below. */
  #below(x: number, y: number): Node | undefined {
    this.setBlockerEnabled(false);
    const node = stage.root.hit(x, y);
    this.setBlockerEnabled(true);
    return node;
  }

  #onRelease(touch: Touch): void {
    const isHeld = !this.#stopLongPress;
    this.#stopLongPress?.();
    const start = this.#start;
    if (touch.id !== start?.id || touch.lost || this.#isLongPress) return;
    if (since(this.#cooldownStart, touch.time) < CLICK_COOLDOWN) return;
    if (Math.max(Math.abs(touch.x - start.x), Math.abs(touch.y - start.y)) > TAP_SLOP) return;
    this.#stopClick?.();
    const isLong = since(start.time, touch.time) >= LONG_PRESS_TIME;
    // The finger was exploring.
    if (isLong && this.#isMove) return;
    // A busy machine may report a whole press only when it is over.
    if (isLong && !isHeld) return this.#report('oneLongPressEvent');
    const isDouble = since(this.#lastClickTime, start.time) < DOUBT_TIME;
    // The next tap is a first one again.
    this.#lastClickTime = isDouble ? 0 : touch.time;
    if (isDouble) {
      // No rest follows a single tap: by the time it is told, the next double tap may have begun.
      this.#cooldownStart = touch.time;
      return this.#report('doubleClickEvent');
    }
    this.#meant = this.#pressed;
    game.Perception.touched = start.time;
    this.#stopClick = clock.after(DOUBT_TIME, () => this.#report('oneClickEvent'));
  }

  #onDragEnd({ id, lost, time }: Touch): void {
    // The second finger of a swipe that has been reported lifts.
    if (since(this.#lastSwipeTime, time) < SWIPE_COOLDOWN) return;
    // A palm that shifts a little isn't a finger.
    const fingers = [...this.#landings.values()].filter(({ way }) => way >= SWIPE_THRESHOLD / 2).length;
    this.#landings.delete(id);
    if (lost && this.#swipe?.id === id) this.#swipe = undefined;
    const swipe = this.#swipe;
    if (lost || !swipe) return;
    game.Perception.touched = this.#start?.time ?? time;
    // Further movements of the other finger belong to the same gesture.
    this.#swipe = undefined;
    this.#start = undefined;
    this.#landings.clear();
    this.#lastSwipeTime = time;
    // The next tap is a first one.
    this.#lastClickTime = this.#cooldownStart = 0;
    if (fingers === 1) this.#report('oneSwipeEvent', swipe.direction);
    if (fingers === 2) this.#report('doubleSwipeEvent', swipe.direction);
  }

  /** Hands a gesture to the panel in front, unless the player plays by sight or input is muted or locked. */
  #report(gesture: Gesture, direction?: Direction): void {
    if (this.#type === TouchType.Mute || !this.isAccessibility) return;
    if (this.#type === TouchType.Lock) {
      console.log(`Lock ${gesture}`);
      game.SoundManager.playEffectById(Sound.refused);
      this.#askToWait();
      return;
    }
    if (gesture === 'oneLongPressEvent') this.#isLongPress = true;
    else if (gesture !== 'oneClickEvent') this.#lastTouchObject = undefined;
    this.#hearing(gesture)?.take(gesture, direction, this.#meant);
  }

  /** The eye sees a veil while the client waits for the server. */
  #askToWait(): void {
    if (!game.Main.loading?.visible || this.#askedToWait) return;
    game.TTSManager.publicTTS(Say.oneMoment);
    this.#askedToWait = game.TTSManager.speeches;
  }

  /** Tells players who were asked to wait that they can go on. */
  #endWait(): void {
    const speech = this.#askedToWait;
    this.#askedToWait = undefined;
    if (!speech) return;
    const tell = () => speech === game.TTSManager.speeches && game.PanelManager.curCtrl?.speakCurTTS();
    // The answer for which they waited may bring another panel, or words of its own.
    queueMicrotask(() => game.TTSManager.whenQuiet(this, tell));
  }

  #hearing(gesture: Gesture): PanelControl | undefined {
    if (!this.#receiver) console.error(`AccessHandler:${gesture} is not defined or controllor is null`);
    return this.#receiver;
  }
}
