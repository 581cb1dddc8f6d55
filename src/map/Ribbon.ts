import { GlobalConfig } from '../core/GlobalConfig.ts';
import { Picture } from '../core/named.gen.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { area, Button, frames, gently, tweens } from '../engine/index.ts';

const ANGLE = 15;
/** Milliseconds between two waves of the ribbon. */
const PAUSE = 2000;

/** Hangs over a building that is finished, and waves until it is cut. */
export class Ribbon extends Button {
  constructor() {
    super();
    this.skin = uiPicture(Picture.cutRibbon);
    this.resize(109, 110);
    // The corners of the picture are empty, and there may be the bubble of the next house.
    this.hitArea = area.circle(54, 55, 50);
    this.anchorX = this.anchorY = 0.5;
    this.scale.set(1.2);
    this.angle = ANGLE;
    this.zOrder = 10;
    this.visible = false;
  }

  override get visible(): boolean {
    return super.visible;
  }
  override set visible(visible: boolean) {
    if (visible === super.visible) return;
    super.visible = visible;
    frames.clear(this, this.#wave);
    tweens.stop(this);
    if (!visible) return;
    this.#wave();
    if (!GlobalConfig.EnableLowPerformance) frames.loop(PAUSE, this, this.#wave);
  }

  #wave(): void {
    tweens.chain<Ribbon>(this, [
      [{ angle: 2 * ANGLE }, 100, gently],
      [{ angle: 0 }, 200, gently],
      [{ angle: ANGLE }, 100, gently],
    ]);
  }
}
