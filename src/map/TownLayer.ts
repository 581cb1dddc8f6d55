import { Node } from '../engine/index.ts';
import { BuildingSprite } from './BuildingSprite.ts';

/** The layer on which the town stands. Where the bare ground is touched, but a house hides it, the house is. */
export class TownLayer extends Node {
  override hit(x: number, y: number): Node | undefined {
    const found = super.hit(x, y);
    if (found !== this) return found;
    return this.nodes.findLast((node) => node instanceof BuildingSprite && node.hides(x - this.x, y - this.y)) ?? this;
  }
}
