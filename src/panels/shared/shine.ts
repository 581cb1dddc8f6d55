import { Picture } from '../../core/named.gen.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { type Node, tweens } from '../../engine/index.ts';

/** Light bursts out behind something new. */
export function shine(light: Node, size = 0.2): void {
  light.fill({ skin: uiPicture(Picture.glow), scale: { x: size, y: size } });
  tweens.to(light.scale, { x: 1, y: 1 }, 100);
}

/** The light turns until its tweens are stopped. */
export function shineAround(light: Node, size?: number): void {
  tweens.stop(light);
  light.angle = 0;
  shine(light, size);
  tweens.to(light, { angle: 360 }, 10_000, { repeat: Number.POSITIVE_INFINITY });
}
