import { kind } from './prefab.ts';
import { ProgressBar } from './progress.ts';
import { stage, type Touch } from './stage.ts';

/** A number that the player sets by dragging. Children: `Fill` and `Thumb`. Raises `change` with each new value. */
export class Slider extends ProgressBar {
  static override readonly fields = { min: 'number', max: 'number', step: 'number', ...ProgressBar.fields } as const;

  override mouseThrough = false;
  /** The value moves in steps of this size. */
  step = 1;
  #min = 0;
  #max = 100;
  #value = 0;
  #finger?: number;

  constructor() {
    super();
    this.on('press', (touch: Touch) => this.#press(touch));
  }

  get min(): number {
    return this.#min;
  }
  set min(min: number) {
    this.#min = min;
    this.value = this.#value;
  }

  get max(): number {
    return this.#max;
  }
  set max(max: number) {
    this.#max = max;
    this.value = this.#value;
  }

  /** Always within its bounds. */
  override get value(): number {
    return this.#value;
  }
  override set value(value: number) {
    const last = this.#value;
    this.#value = Math.max(this.#min, Math.min(this.#max, value));
    this.arrange();
    if (this.#value !== last) this.emit('change', this.#value);
  }

  protected override get share(): number {
    return this.#max > this.#min ? (this.#value - this.#min) / (this.#max - this.#min) : 0;
  }

  protected override arrange(): void {
    super.arrange();
    const thumb = this.child('Thumb');
    if (thumb) thumb.x = this.width * this.share + (thumb.anchorX - 0.5) * thumb.width;
  }

  #press(touch: Touch): void {
    this.#finger = touch.id;
    stage.on('move', this.#move, this);
    stage.on('release', this.#release, this);
    this.#move(touch);
  }

  #move(touch: Touch): void {
    if (touch.id !== this.#finger) return;
    const share = this.fromStage(touch.x, touch.y).x / this.width;
    this.value = Math.round((this.#min + share * (this.#max - this.#min)) / this.step) * this.step;
  }

  #release(touch: Touch): void {
    if (touch.id !== this.#finger) return;
    stage.off('move', this.#move, this);
    stage.off('release', this.#release, this);
  }
}

declare module './prefab.ts' {
  interface Kinds {
    Slider: typeof Slider;
  }
}
kind('Slider', Slider);
