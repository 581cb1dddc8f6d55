import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import type { Slider } from '../../engine/index.ts';

/** A count, from 1 on unless told otherwise, set on a slider, with the buttons beside it, or by swipes. */
export class CountChoice {
  /** `draw` shows the count whenever it changes. */
  constructor(
    private readonly slider: Slider,
    private readonly draw: () => void,
    private readonly least = 1,
  ) {
    slider.on('change', this.#change, this);
  }

  /** Still the least when there is nothing to count. */
  get count(): number {
    return Math.max(this.slider.value, this.least);
  }
  set count(count: number) {
    this.slider.value = count;
  }

  get max(): number {
    return this.slider.max;
  }

  /**
   * A swipe to a side counts by 1, or with two fingers by 10, as far as it goes, and the player hears the new count
   * or that this is the end. Answers whether the swipe was one for the count.
   */
  swipe(ctrl: PanelControl, direction: Direction, fingers: 1 | 2, say: (count: number) => string): boolean {
    if (direction === Direction.Up || direction === Direction.Down) return false;
    ctrl.repeatTTS();
    // A double tap no longer chooses the entry that the finger found before.
    ctrl.curButton = undefined;
    ctrl.removeAccessibilityBorder();
    const forward = direction === Direction.Right;
    const wanted = this.count + (forward ? 1 : -1) * (fingers === 1 ? 1 : 10);
    const isBeyond = wanted < this.least || wanted > this.max;
    this.count = wanted;
    game.TTSManager.TTSSpeak(isBeyond ? spoken(forward ? 10016 : 10017) : say(this.count));
    game.SoundManager.playEffectById(isBeyond ? 10011 : forward ? 10009 : 10005);
    return true;
  }

  /** The slider is somebody else's from now on. */
  end(): void {
    this.slider.off('change', this.#change, this);
  }

  #change(): void {
    if (this.slider.value < this.least) this.slider.value = this.least;
    game.Perception.isCounting = true;
    this.draw();
  }
}
