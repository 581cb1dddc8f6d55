import { clock, stage, type Touch } from '../engine/index.ts';
import { service } from './game.ts';
import type { PanelControl } from './PanelControl.ts';

/** Turns touches into the gestures of play by ear. */
export class AccessHandler {
  controllor?: PanelControl;
  #start?: Touch;
  #lastTap = 0;

  constructor() {
    stage.on('press', (touch: Touch) => {
      this.#start = touch;
    });
    stage.on('release', (touch: Touch) => {
      if (touch.x - (this.#start?.x ?? 0) >= 120) return this.controllor?.oneSwipeEvent();
      if (clock.now - this.#lastTap < 300) this.controllor?.doubleClickEvent();
      this.#lastTap = clock.now;
    });
  }
}

declare module './game.ts' {
  interface Game {
    AccessHandler: AccessHandler;
  }
}
service('AccessHandler', () => new AccessHandler());
