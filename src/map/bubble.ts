import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { TouchType } from '../core/TouchType.ts';
import { ease, type Node, tweens } from '../engine/index.ts';
import type { Building } from './Building.ts';

/** Something that waits in a building: its picture, and the action of a tap. */
interface Waiting {
  readonly picture: string;
  readonly press: () => void;
}

/** Shows in a bubble over a building that something waits there. Without `waiting` the bubble disappears. */
export function showBubble(building: Building | undefined, name: string, waiting?: Waiting | false): void {
  const bubble = building?.sprite.made(name) ?? (building && waiting && addBubble(building, name));
  if (!bubble) return;
  if (waiting && !bubble.visible) pop(bubble);
  bubble.visible = !!waiting;
  bubble.removeAllListeners('tap');
  if (!waiting) return;
  const { picture, press } = waiting;
  bubble.find('Icon')?.fill(picture);
  // The bubble respects a lock of all touches.
  bubble.on('tap', () => {
    if (game.TouchHandler.getTouchType() === TouchType.Common) game.PanelManager.curCtrl?.runTap(press);
  });
}

/** A bubble grows from its tip, so that the eye finds what is new. */
function pop({ scale }: Node): void {
  tweens.stop(scale);
  scale.set(0.3);
  tweens.to(scale, { x: 1, y: 1 }, 300, { ease: ease.Back.Out });
}

function addBubble({ sprite, width, height }: Building, name: string): Node | undefined {
  const bubble = game.ResourceManager.make(PrefabsConfig.Building_Bubble);
  const place = { x: 20 * width + 16, y: -20 - 30 * height, anchorX: 0.5, anchorY: 1, zOrder: 10, visible: false };
  return bubble && Object.assign(sprite.float(name, bubble), place);
}
