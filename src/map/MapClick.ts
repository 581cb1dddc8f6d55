import { game } from '../core/game.ts';
import { Picture } from '../core/named.gen.ts';
import { uiPicture } from '../core/uiPicture.ts';
import { frames, Image, Node, pool, random, type Touch, tweens } from '../engine/index.ts';

const RADIANS = Math.PI / 180;
/** The speed that a falling drop gains in each frame. */
const GRAVITY = 0.2;

/** A small splash where the player taps the bare map. */
export class MapClick {
  static readonly IMAGE1_POOL_SIGN = 'MapClick_Image1';
  static readonly IMAGE2_POOL_SIGN = 'MapClick_Image2';
  /** Milliseconds that the splash lasts. */
  static readonly ANIM_DURATION = 300;

  static onMapClick({ x, y }: Touch): void {
    const layer = game.BuildingManager.getUtil('Home')?.getClickAnimRoot();
    if (!layer) return;
    const at = layer.fromStage(x, y);
    MapClick.burst(layer, at.x, at.y);
  }

  static burst(layer: Node, x: number, y: number): void {
    const box = layer.add(Object.assign(new Node(), { x, y, mouseEnabled: false }));
    MapClick.#ring(box);
    for (let drops = 5 + Math.floor(random() * 2); drops > 0; drops--) MapClick.#drop(box);
    frames.once(MapClick.ANIM_DURATION, box, () => MapClick.#clear(box));
  }

  static #ring(box: Node): void {
    const ring = take(box, MapClick.IMAGE1_POOL_SIGN, Picture.tapRing);
    ring.resize(0, 0);
    tweens.to(ring, { width: 75, height: 37.5 }, 0.75 * MapClick.ANIM_DURATION);
    tweens.to(ring, { alpha: 0 }, 150, { delay: 150 });
  }

  static #drop(box: Node): void {
    const drop = take(box, MapClick.IMAGE2_POOL_SIGN, Picture.spark);
    drop.resize(15, 15);
    const [angle, speed] = [(30 + 105 * random()) * RADIANS, 2 + 3 * random()];
    let rise = -Math.sin(angle) * speed;
    frames.each(drop, () => {
      drop.x += Math.cos(angle) * speed;
      drop.y += rise;
      rise += GRAVITY;
    });
    tweens.to(drop, { alpha: 0 }, 200, { delay: 100 });
  }

  static #clear(box: Node): void {
    for (const image of box.nodes) {
      frames.clearAll(image);
      tweens.stop(image);
      image.remove();
      pool.give(image.name, image);
    }
    box.destroy();
  }
}

function take(box: Node, sign: string, picture: number): Image {
  const image = pool.take(sign, () => new Image());
  Object.assign(image, { name: sign, skin: uiPicture(picture), anchorX: 0.5, anchorY: 0.5, x: 0, y: 0, alpha: 1 });
  return box.add(image);
}
