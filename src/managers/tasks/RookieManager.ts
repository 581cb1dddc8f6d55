import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { service } from '../../core/game.ts';
import type { PanelControl } from '../../core/PanelControl.ts';

const FIRST_STEP = 10001;
const SWITCHED_OFF = -100000;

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

  /** Hears of a node that the player has activated. */
  onClick(_ctrl: PanelControl, _name: string): void {}

  clearAll(): void {
    this.#step = 0;
  }
}

type Own = RookieManager;
declare module '../../core/needs.ts' {
  interface RookieManager extends Own {}
}
service('RookieManager', () => new RookieManager());
