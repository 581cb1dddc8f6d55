import { GlobalConfig } from '../../core/GlobalConfig.ts';
import type { DotOptions } from '../../core/News.ts';
import { Picture } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { clock, frames, Image, type Node, pool, stage, tweens } from '../../engine/index.ts';

const skinOf = ({ customImg, isQuiet }: DotOptions): string =>
  customImg ?? uiPicture(isQuiet ? Picture.greenArrow : Picture.redDot);
const corner = { right: 2, top: 2 };

/** Above all that a button or a cell holds. */
const TOP = 999;

function look(point: Image, options: DotOptions): void {
  const { scale = 1, position, layout = corner } = options;
  Object.assign(point, { name: 'RedPoint', zOrder: TOP, anchorX: 1, skin: skinOf(options) });
  point.scale.set(scale);
  point.layout = position ? {} : layout;
  Object.assign(point, position);
}

/** Milliseconds after the last touch in which the player probably still looks at the screen. */
const ATTENTION = 15_000;

function rest(point: Image): void {
  frames.clearAll(point);
  tweens.stop(point);
}

/** The red dots on the screen, by keys that name their places. */
export class Dots {
  readonly #points = new Map<string, Image>();
  #touched = clock.now;

  constructor() {
    stage.on('press', () => {
      this.#touched = clock.now;
    });
  }

  /** A dot with the same look stays as it is. A dot whose node was destroyed is gone with it. */
  add(key: string, parent: Node, options: DotOptions = {}): void {
    const old = this.#points.get(key);
    if (old?.destroyed === false && old.skin === skinOf(options)) return;
    this.remove(key);
    const point = pool.take('RedPoint', () => new Image());
    look(point, options);
    if (!GlobalConfig.EnableLowPerformance && !options.isQuiet) this.#shake(point);
    this.#points.set(key, parent.add(point));
  }

  /** Shakes the dot every few seconds to draw attention, but not for ever: a screen at rest need not be drawn. */
  #shake(point: Image): void {
    frames.loop(3000, point, () => {
      if (clock.now - this.#touched < ATTENTION) tweens.shake(point, 5, 500);
    });
  }

  remove(key: string): void {
    const point = this.#points.get(key);
    this.#points.delete(key);
    if (!point || point.destroyed) return;
    rest(point);
    point.remove();
    pool.give('RedPoint', point);
  }

  clear(): void {
    for (const point of this.#points.values()) point.destroy();
    this.#points.clear();
  }
}
