import { game } from '../core/game.ts';
import { PrefabsConfig } from '../core/resourceLists.ts';
import { TouchType } from '../core/TouchType.ts';
import type { Node } from '../engine/index.ts';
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
  bubble.visible = !!waiting;
  bubble.removeAllListeners('tap');
  if (!waiting) return;
  const { picture, press } = waiting;
  bubble.find('Icon')?.fill(picture);
  // The bubble respects a lock of all touches.
  bubble.on('tap', () => game.TouchHandler.getTouchType() === TouchType.Common && press());
}

function addBubble({ sprite, width, height }: Building, name: string): Node | undefined {
  const bubble = game.ResourceManager.make(PrefabsConfig.Building_Bubble);
  return bubble && Object.assign(sprite.float(name, bubble), { x: 20 * width, y: -100 - 30 * height, zOrder: 10 });
}
