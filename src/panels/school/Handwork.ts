import type { RootOf } from '../../core/screens.ts';
import type { Touch } from '../../engine/index.ts';

/** Measures the work on a panel: the number of taps, or the distance that fingers rub, one at a time. */
export class Handwork {
  /** Taps, or units of the stage. */
  #progress = 0;
  /** The last place of the finger, while it is down. */
  #last?: Touch;

  constructor(
    private readonly panel: RootOf<'School'>,
    private readonly isRubbed: boolean,
    private readonly tell: (progress: number) => void,
  ) {
    this.#listen('on');
  }

  end(): void {
    this.#listen('off');
  }

  #listen(how: 'on' | 'off'): void {
    this.panel[how]('press', this.#press, this);
    this.panel[how]('move', this.#move, this);
    this.panel[how]('release', this.#lift, this);
    this.panel[how]('leave', this.#lift, this);
  }

  #press(touch: Touch): void {
    this.#last ??= touch;
    if (!this.isRubbed) this.tell(++this.#progress);
  }

  #move(touch: Touch): void {
    if (!this.isRubbed || touch.id !== this.#last?.id) return;
    this.#progress += Math.hypot(touch.x - this.#last.x, touch.y - this.#last.y);
    this.#last = touch;
    this.tell(this.#progress);
  }

  #lift({ id }: Touch): void {
    if (id === this.#last?.id) this.#last = undefined;
  }
}
