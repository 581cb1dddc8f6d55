import { game } from '../../core/game.ts';
import { Sound } from '../../core/named.gen.ts';
import type { FocusItem } from '../../core/words.ts';
import { Panel } from '../Panel.ts';
import { BigEventMethod, Layer } from './BigEventMethod.ts';
import { initEventSelectTTS, initEventTTS } from './mapEvents.ts';

/** The name of an event's sign, without its number. */
export const SIGN = 'EventBtn_';

/** A map with layers over it. Each has a level of the spoken list; closing one leads to the one below. */
export abstract class EventPanel extends Panel<'BigEvent'> {
  #layers: readonly Layer[] = [Layer.Map];
  protected override levels: readonly (() => FocusItem[])[] = [];

  protected abstract listOf(layer: Layer): FocusItem[];

  protected get layer(): Layer {
    return this.#layers.at(-1) ?? Layer.Map;
  }

  protected enterLayer(layer: Layer, focus?: number): void {
    this.#layers = [...this.#layers.filter((below) => below < layer), layer];
    this.levels = this.#layers.map((one) => () => this.listOf(one));
    this.enter(this.levels.length, focus);
  }

  /** Closes the top layer; false when there is none. */
  protected leaveLayer(): boolean {
    const below = this.#layers.at(-2);
    if (below === undefined) return false;
    BigEventMethod.switchLayer(this.panel, below);
    this.enterLayer(below);
    return true;
  }

  override backLastPage(): void {
    if (!this.leaveLayer()) return super.backLastPage();
    this.removeAccessibilityBorder();
    game.SoundManager.playEffectById(Sound.back);
    this.speakCurTTS();
  }

  /** The times are updated before they are said. */
  override speakCurTTS(): void {
    const focused = this.curButtonList[this.curIndex];
    if (focused?.gameObj.name.startsWith(SIGN)) focused.TTS = initEventTTS(focused.data);
    if (focused?.gameObj.name === 'SelectListBtn') focused.TTS = initEventSelectTTS(focused.data);
    super.speakCurTTS();
  }
}
