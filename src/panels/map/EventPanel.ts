import type { FocusItem } from '../../core/FocusItem.ts';
import { game } from '../../core/game.ts';
import { Panel } from '../Panel.ts';
import { BigEventMethod, Layer } from './BigEventMethod.ts';
import { initEventSelectTTS, initEventTTS } from './eventEntries.ts';

/** The sign of an event is called by its number. */
export const SIGN = 'EventBtn_';

/** A map with layers over it: each has its level of the spoken list, and closing one leads to the one below. */
export abstract class EventPanel extends Panel {
  /** From the map to what lies over all others. */
  #layers: readonly Layer[] = [Layer.Map];
  protected override levels: readonly (() => FocusItem[])[] = [];

  /** What is heard on a layer. */
  protected abstract listOf(layer: Layer): FocusItem[];

  protected get layer(): Layer {
    return this.#layers.at(-1) ?? Layer.Map;
  }

  /** Puts a layer over those below it, and goes to its list. */
  protected enterLayer(layer: Layer, focus?: number): void {
    this.#layers = [...this.#layers.filter((below) => below < layer), layer];
    this.levels = this.#layers.map((one) => () => this.listOf(one));
    this.enter(this.levels.length, focus);
  }

  /** Shows what lies below; answers false when there is nothing. */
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
    game.SoundManager.playEffectById(10030);
    this.speakCurTTS();
  }

  /** Times go on between two words about them. On an empty map there is nothing else to say. */
  override speakCurTTS(): void {
    const focused = this.curButtonList[this.curIndex];
    if (!focused) return game.TTSManager.publicTTS(11267);
    if (focused.gameObj.name.startsWith(SIGN)) focused.TTS = initEventTTS(focused.data);
    if (focused.gameObj.name === 'SelectListBtn') focused.TTS = initEventSelectTTS(focused.data);
    super.speakCurTTS();
  }
}
