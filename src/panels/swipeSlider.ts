import { Direction } from '../core/Direction.ts';
import { game } from '../core/game.ts';
import { spoken } from '../core/words.ts';
import type { Slider } from '../engine/index.ts';

/** Counts a slider on by 1, or with two fingers by 10, as far as it goes; says the new number or that this is the end. */
export function swipeSlider(
  slider: Slider,
  direction: Direction.Left | Direction.Right,
  fingers: 1 | 2,
  say: (value: number) => string,
): void {
  const forward = direction === Direction.Right;
  const wanted = slider.value + (forward ? 1 : -1) * (fingers === 1 ? 1 : 10);
  const isBeyond = wanted < slider.min || wanted > slider.max;
  slider.value = wanted;
  game.TTSManager.TTSSpeak(isBeyond ? spoken(forward ? 10016 : 10017) : say(slider.value));
  game.SoundManager.playEffectById(isBeyond ? 10011 : forward ? 10009 : 10005);
}
