import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { spoken } from '../../core/words.ts';
import type { Slider } from '../../engine/index.ts';

/** A count from 1 on, set on a slider, with the buttons beside it, or by swipes. */
export class CountChoice {
  /** `draw` shows the count whenever it changes. */
  constructor(
    private readonly slider: Slider,
    private readonly draw: () => void,
  ) {
    slider.on('change', this.#change, this);
  }

  /** Still 1 when there is nothing to count. */
  get count(): number {
    return this.slider.value || 1;
  }
  set count(count: number) {
    this.slider.value = count;
  }

  get max(): number {
    return this.slider.max;
  }

  /** Counts on by 1, or with two fingers by 10, as far as it goes; says the new count or that this is the end. */
  swipe(direction: Direction.Left | Direction.Right, fingers: 1 | 2, say: (count: number) => string): void {
    const forward = direction === Direction.Right;
    const wanted = this.count + (forward ? 1 : -1) * (fingers === 1 ? 1 : 10);
    const isBeyond = wanted < 1 || wanted > this.max;
    this.count = wanted;
    game.TTSManager.TTSSpeak(isBeyond ? spoken(forward ? 10016 : 10017) : say(this.count));
    game.SoundManager.playEffectById(isBeyond ? 10011 : forward ? 10009 : 10005);
  }

  /** The slider is somebody else's from now on. */
  end(): void {
    this.slider.off('change', this.#change, this);
  }

  #change(): void {
    if (this.slider.value === 0) this.slider.value = 1;
    this.draw();
  }
}
