import { type Node, type Stop, tweens } from '../engine/index.ts';
import type { Cell } from '../rules/ground.ts';
import type { BuildingSprite } from './BuildingSprite.ts';

/** The cell of a building, which is part of its node's name. */
export function getGridByName(name: string): Cell | undefined {
  const [, x, y] = /(\d+)\s*,\s*(\d+)/.exec(name) ?? [];
  return x && y ? { x: Number(x), y: Number(y) } : undefined;
}

/** Milliseconds for which a building has to be held until it can be moved. */
const HOLD_TIME = 1200;

/** Fills the gauge over a building that is held. Returns a function that ends it early. */
export function longPress(sprite: BuildingSprite): Stop | undefined {
  const gauge = sprite.child('Arrow');
  const fluid = gauge?.find('Sprite.Box');
  if (!gauge || !fluid) return;
  const end = () => {
    tweens.stop(fluid);
    gauge.visible = false;
    fluid.height = 0;
  };
  gauge.visible = true;
  tweens.to(fluid, { height: fluid.y }, HOLD_TIME, { done: end });
  return end;
}

/** A tapped building moves a little, or one part of it, even if there is nothing to do in it. */
export function buildingClickAnim(sprite: BuildingSprite, part = 'Building'): void {
  const art = sprite.made(part) ?? sprite.made('Image');
  if (!art || tweens.moves(art.scale)) return;
  const { x, y } = art.scale;
  tweens.chain<Node['scale']>(art.scale, [
    [{ x: x * 1.06, y: y * 0.92 }, 80],
    [{ x: x * 0.98, y: y * 1.04 }, 80],
    [{ x, y }, 80],
  ]);
}
