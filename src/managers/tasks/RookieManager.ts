import type { Direction } from '../../core/Direction.ts';
import type { FocusItem } from '../../core/FocusItem.ts';
import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { service } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';
import type { Touch } from '../../engine/index.ts';

const FIRST_STEP = 10001;
const SWITCHED_OFF = -100000;

/** What a player activates: a node, what an entry stands for, or an event by its name. */
type Target = string | { readonly name: string };

/** Leads a new player through the first steps. */
export class RookieManager {
  /** Above 0 while the guide runs. */
  #step = 0;

  isRookie(): boolean {
    return this.#step > 0;
  }

  checkWeakGuide(_ctrl: PanelControl): void {}

  setCurRookieIndex(step: number): void {
    this.#step = GlobalConfig.EnableGuide ? step || FIRST_STEP : SWITCHED_OFF;
  }

  // ---- the panels ask the guide first; true takes the input from them ----

  onInit(_ctrl: PanelControl): void {}

  onClick(_ctrl: PanelControl, _target: Target, _extra?: FocusItem | Touch): boolean {
    return false;
  }

  onSwipe(_ctrl: PanelControl, _direction: Direction): boolean {
    return false;
  }

  speakRookieTTS(_ctrl: PanelControl): void {}

  clearAll(): void {
    this.#step = 0;
  }
}

type Own = RookieManager;
declare module '../../core/needs.ts' {
  interface RookieManager extends Own {}
}
service('RookieManager', () => new RookieManager());
