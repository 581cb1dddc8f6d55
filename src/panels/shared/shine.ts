import { uiPicture } from '../../core/uiPicture.ts';
import { type Node, tweens } from '../../engine/index.ts';

/** The light behind something new bursts out. */
export function shine(light: Node): void {
  light.fill({ skin: uiPicture(10426), scale: { x: 0.2, y: 0.2 } });
  tweens.to(light.scale, { x: 1, y: 1 }, 100);
}
