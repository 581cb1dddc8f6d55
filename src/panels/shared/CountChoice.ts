import { Direction, isSideways } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Sound } from '../../core/named.gen.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import { spoken } from '../../core/words.ts';
import type { Slider } from '../../engine/index.ts';

/** A count that the player sets by a slider, by the buttons beside it, or by swipes. */
export class CountChoice {
  /** `draw` shows each new count. */
  constructor(
    private readonly slider: Slider,
    private readonly draw: () => void,
    private readonly least = 1,
  ) {
    slider.on('change', this.#change, this);
  }

  /** With nothing to count it is still the least value. */
  get count(): number {
    return Math.max(this.slider.value, this.least);
  }
  set count(count: number) {
    this.slider.value = count;
  }

  get max(): number {
    return this.slider.max;
  }

  /** A swipe to a side counts by 1, with two fingers by 10, and says the new count. Returns whether it was one. */
  swipe(ctrl: PanelControl, direction: Direction, fingers: 1 | 2, say: (count: number) => string): boolean {
    if (!isSideways(direction)) return false;
    ctrl.repeatTTS();
    // The count becomes the choice, in place of a node that the finger found before.
    ctrl.curButton = undefined;
    ctrl.removeAccessibilityBorder();
    const forward = direction === Direction.Right;
    const { count } = this;
    const wanted = count + (forward ? 1 : -1) * (fingers === 1 ? 1 : 10);
    const isBeyond = wanted < this.least || wanted > this.max;
    this.count = wanted;
    const end = isBeyond ? [spoken(forward ? Say.maximumReached : Say.minimumReached)] : [];
    // A step by 10 that is cut short at the end has still changed the count.
    const news = isBeyond && this.count === count ? [] : [say(this.count)];
    game.TTSManager.TTSSpeak([...end, ...news].join(','));
    game.SoundManager.playEffectById(isBeyond ? Sound.refused : forward ? Sound.stepRight : Sound.stepLeft);
    return true;
  }

  /** Another count uses the slider from now on. */
  end(): void {
    this.slider.off('change', this.#change, this);
  }

  #change(): void {
    if (this.slider.value < this.least) this.slider.value = this.least;
    game.Perception.isCounting = true;
    this.draw();
  }
}
