import { Button, listRow, type Node, type Stop, stage, type Touch } from '../engine/index.ts';
import { game } from './game.ts';
import { Sound } from './named.gen.ts';
import type { PanelControl } from './PanelControl.ts';
import { since } from './since.ts';
import { TouchType } from './TouchType.ts';
import { whenHeld } from './whenHeld.ts';

/** Taps that follow the last one sooner don't count, in milliseconds. */
const CLICK_COOLDOWN = 200;
/** A second tap so soon at the same place is impatience: it means what the first one meant, and nothing that came since. */
const IMPATIENCE = { time: 350, distance: 40 } as const;
/** A tap within this many milliseconds after a change was meant for the old thing. */
export const REACTION = 200;
/** A touch so soon after the last tap was planned along with it, in milliseconds: quick players know what a tap opens. */
const PLAN = 400;
const LONG_PRESS_THRESHOLD = 300;
/** A press that moves further than this on either axis is a drag. */
const DRAG_THRESHOLD = 100;

/** The last press. */
interface Press {
  readonly touch: Touch;
  down: boolean;
  /** Input was locked already when the press began. */
  readonly locked: boolean;
  /** The panel in front when the press began. */
  readonly receiver?: PanelControl;
  /** The node on which the receiver was told of a long press. */
  held?: Node;
  /** The finger has moved away, so its release isn't a tap. */
  drags?: boolean;
}

/**
 * Turns touches into taps, long presses and drags. Slow hands may hold a button as long as they like: its release is a
 * tap, whatever showed meanwhile. It also knows whether the client is played by sight or by ear.
 */
export class TouchHandler {
  #receiver?: PanelControl;
  #type = TouchType.None;
  #operationMode = 0;
  #lastClickTime = 0;
  /** What the last tap hit, and where. */
  #last?: { readonly name: string; readonly x: number; readonly y: number };
  #press?: Press;
  #longPressEnabled = true;
  #stopLongPress?: Stop;

  constructor() {
    stage.on('press', this.#onPress, this);
    stage.on('move', this.#onMove, this);
    stage.on('release', this.#onRelease, this);
    stage.on('tap', this.#onTap, this);
  }

  /** Common or Accessibility; 0 until the start-up string is read. */
  get operationMode(): number {
    return this.#operationMode;
  }
  set operationMode(mode: number) {
    this.#operationMode = mode;
    const byEar = mode === TouchType.Accessibility;
    stage.isByEar = byEar;
    this.setTouchType(byEar ? TouchType.Accessibility : TouchType.Common);
    game.AccessHandler.setTouchType(byEar ? TouchType.Accessibility : TouchType.None);
  }

  /** The landing of the last touch; at first the middle of the screen. */
  get place(): { readonly x: number; readonly y: number } {
    return this.#press?.touch ?? { x: stage.width / 2, y: stage.height / 2 };
  }

  /** The panel that hears the touches. */
  setControllor(receiver: PanelControl): void {
    this.#receiver = receiver;
  }

  getTouchType(): TouchType {
    return this.#type;
  }

  setTouchType(type: TouchType): void {
    this.#type = type;
  }

  setLongPressEnabled(on: boolean): void {
    this.#longPressEnabled = on;
    if (!on) this.#stopLongPress?.();
  }

  /** Called when a panel opens that needs long presses, which may have been switched off. */
  addListenerOhter(): void {
    if (this.#type !== TouchType.Accessibility) this.setLongPressEnabled(true);
  }

  /** Called when such a panel closes. A press that began on it isn't a long press on the next one. */
  removeListenerOhter(): void {
    this.#stopLongPress?.();
  }

  #onPress(touch: Touch): void {
    const locked = this.#type === TouchType.Lock;
    this.#press = { touch, down: true, locked, receiver: this.#receiver };
    this.#stopLongPress?.();
    if (!game.AccessHandler.isAccessibility) {
      game.Perception.touched = touch.time;
      // It still scrolls, but no button looks pressed.
      if (this.isUnaimed(touch.time)) stage.dropTap(touch.id);
    }
    if (this.#longPressEnabled && !game.AccessHandler.isAccessibility)
      this.#stopLongPress = whenHeld(LONG_PRESS_THRESHOLD, () => this.#startLongPress());
  }

  #startLongPress(): void {
    const press = this.#press;
    // What was pressed belongs to another panel, if that has closed or is covered by now.
    if (!press || press.receiver !== this.#receiver || game.AccessHandler.isAccessibility) return;
    const { target } = press.touch;
    if (!target) return;
    press.held = target;
    this.#receiver?.onLongPressStart(target, press.touch);
  }

  #onMove(touch: Touch): void {
    const press = this.#press;
    if (!press?.down || press.drags) return;
    // Another finger may rest on the screen and tremble.
    const { x, y } = press.touch.fingers.find(({ id }) => id === touch.id) ?? press.touch;
    if (Math.max(Math.abs(touch.x - x), Math.abs(touch.y - y)) <= DRAG_THRESHOLD) return;
    press.drags = true;
    this.#stopLongPress?.();
    this.#receiver?.onDragStart(touch);
  }

  #onRelease(touch: Touch): void {
    this.#stopLongPress?.();
    const press = this.#press;
    if (!press?.down) return;
    press.down = false;
    if (press.drags) {
      // The list shows new rows now, or a picture that was swept aside another one.
      game.Perception.follow();
      this.#receiver?.showNews();
    }
    if (!press.held || press.drags || press.receiver !== this.#receiver) return;
    const held = since(press.touch.time, touch.time) - LONG_PRESS_THRESHOLD;
    this.#receiver?.onLongPress(touch.target ?? press.held, touch, held);
  }

  #onTap(touch: Touch): void {
    const { target } = touch;
    if (this.#press?.drags || this.#type === TouchType.Mute) return;
    if (this.#type === TouchType.Lock) {
      console.log('Lock oneClickEvent');
      // In play by ear the lock may be the result of the double tap that ends with this touch.
      if (this.#press?.locked !== false) game.SoundManager.playEffectById(Sound.refused);
      return;
    }
    if (since(this.#lastClickTime, touch.time) < CLICK_COOLDOWN || !target) return;
    if (target.name === 'TouchBlocker' && this.#type === TouchType.Accessibility) return;
    const isImpatient = this.isImpatient(touch);
    this.#lastClickTime = touch.time;
    if (isImpatient) return;
    this.#last = { name: target.name, x: touch.x, y: touch.y };
    console.log('Clicked object:', target.name);
    const receiver = this.#hearing();
    if (!receiver) return;
    const row = listRow(target);
    // Another row may just have come under the finger, because one above it went.
    if (row?.list.isOther(row.index, (this.#press?.touch.time ?? touch.time) - REACTION)) return;
    receiver.clickAudio = Sound.activated;
    // The tapped node may have opened another panel itself.
    if (receiver === this.#press?.receiver) {
      game.Perception.act(game.Perception.isSeen, () => receiver.tapEvent(target, touch));
      receiver.showNews();
      game.Perception.follow(receiver.clickAudio === Sound.refused);
    }
    const plain = receiver.clickAudio === Sound.activated && target instanceof Button;
    if (receiver.clickAudio) game.SoundManager.playEffectById(plain ? Sound.tap : receiver.clickAudio);
  }

  /** Whether a touch at this time can't mean the panel in front, because that came by itself or on a late reply. */
  isUnaimed(time: number): boolean {
    return game.Perception.ageAt(time) < REACTION && since(this.#lastClickTime, time) >= PLAN;
  }

  /** Whether a touch still means what was tapped last, though something else lies there now. */
  isImpatient({ target, x, y, time }: Touch): boolean {
    const last = this.#last;
    if (!last || last.name === target?.name || since(this.#lastClickTime, time) >= IMPATIENCE.time) return false;
    return Math.hypot(x - last.x, y - last.y) < IMPATIENCE.distance;
  }

  #hearing(): PanelControl | undefined {
    if (!this.#receiver) console.error('TouchHandler:onClick is not defined or controllor is null');
    return this.#receiver;
  }
}
