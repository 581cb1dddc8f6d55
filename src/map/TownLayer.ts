import { Node } from '../engine/index.ts';
import { BuildingSprite } from './BuildingSprite.ts';

/** The layer of the town. A touch finds the house that is visible there, not the ground behind it. */
export class TownLayer extends Node {
  override hit(x: number, y: number): Node | undefined {
    const [aside, down] = [x - this.x, y - this.y];
    const nodes = this.nodes.reverse();
    const hiding = (part: 'walls' | 'roof') => (node: Node) =>
      node instanceof BuildingSprite && node.hides(aside, down, part);
    const isWall = hiding('walls');
    let seen: Node | undefined;
    for (const node of nodes) {
      const touched = node.hit(aside, down);
      if (touched && floats(touched, node)) return touched;
      seen ??= touched ?? (isWall(node) ? node : undefined);
    }
    // The layer of cells covers the whole map. The tip of a roof hides cells, but not the door of the next house.
    if (seen && seen.width !== this.width) return seen;
    return nodes.find(hiding('roof')) ?? seen ?? (this.hitArea?.contains?.(aside, down) ? this : undefined);
  }
}

/** Whether a part of a node is drawn over the whole town. */
const floats = (part: Node | undefined, whole: Node): boolean =>
  !!part && part !== whole && (!!part.parentRenderLayer || floats(part.parentNode, whole));
