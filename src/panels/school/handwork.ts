import type { PanelControl } from '../../core/PanelControl.ts';
import type { Touch } from '../../engine/index.ts';

type Callback = (ctrl: PanelControl, progress: number) => void;

/** Counts the presses on a panel, anywhere on it. */
export class ClickCounter {
  clickCount = 0;

  constructor(
    private readonly ctrl: PanelControl,
    private readonly callback: Callback,
  ) {}

  addListener(): void {
    this.reset();
    this.ctrl.panel.on('press', this.#press, this);
  }

  removeListener(): void {
    this.ctrl.panel.off('press', this.#press, this);
  }

  reset(): void {
    this.clickCount = 0;
  }

  #press(): void {
    this.clickCount++;
    this.callback(this.ctrl, this.clickCount);
  }
}

/** Measures the distance that fingers rub over a panel, one at a time and all strokes together. */
export class SwipeDetector2 {
  /** In units of the stage. */
  totalDistance = 0;
  /** The last place of the finger, while it is down. */
  #last?: Touch;

  constructor(
    private readonly ctrl: PanelControl,
    private readonly callback: Callback,
  ) {}

  addListener(): void {
    this.reset();
    this.#listen('on');
  }

  removeListener(): void {
    this.#listen('off');
  }

  reset(): void {
    this.totalDistance = 0;
    this.#last = undefined;
  }

  #listen(how: 'on' | 'off'): void {
    const { panel } = this.ctrl;
    panel[how]('press', this.#press, this);
    panel[how]('move', this.#move, this);
    panel[how]('release', this.#lift, this);
    panel[how]('leave', this.#lift, this);
  }

  #press(touch: Touch): void {
    this.#last ??= touch;
  }

  #move(touch: Touch): void {
    if (touch.id !== this.#last?.id) return;
    this.totalDistance += Math.hypot(touch.x - this.#last.x, touch.y - this.#last.y);
    this.#last = touch;
    this.callback(this.ctrl, this.totalDistance);
  }

  #lift({ id }: Touch): void {
    if (id === this.#last?.id) this.#last = undefined;
  }
}
