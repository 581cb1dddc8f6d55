import type { PanelControl } from '../../core/PanelControl.ts';
import type { Touch } from '../../engine/index.ts';

/** Measures the distance that fingers rub over a panel, one at a time and all strokes together. */
export class SwipeDetector2<C extends PanelControl = PanelControl> {
  /** In units of the stage. */
  totalDistance = 0;
  /** The last place of the finger, while it is down. */
  #last?: Touch;

  constructor(
    private readonly ctrl: C,
    private readonly callback: (ctrl: C, total: number) => void,
  ) {}

  addListener(): void {
    this.reset();
    const { panel } = this.ctrl;
    panel.on('press', this.#press, this);
    panel.on('move', this.#move, this);
    panel.on('release', this.#lift, this);
    panel.on('leave', this.#lift, this);
  }

  removeListener(): void {
    const { panel } = this.ctrl;
    panel.off('press', this.#press, this);
    panel.off('move', this.#move, this);
    panel.off('release', this.#lift, this);
    panel.off('leave', this.#lift, this);
  }

  reset(): void {
    this.totalDistance = 0;
    this.#last = undefined;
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
