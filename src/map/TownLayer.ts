import { Node } from '../engine/index.ts';
import { BuildingPicture } from './BuildingPicture.ts';
import { BuildingSprite } from './BuildingSprite.ts';

/** The part of the map around its feet that a figure covers. */
const FIGURE = { aside: 50, up: 140, down: 10 } as const;

/** No picture on the map is wider, and only so much of its width is filled at the height of a figure. */
const WIDEST = 600;
const FILLED = 0.8;

/** Whether a figure is seen before or behind something, or nearly so. */
function meets(figure: Node, other: Node): boolean {
  const [aside, below] = [Math.abs(figure.x - other.x) - FIGURE.aside, figure.y - other.y];
  if (aside > WIDEST / 2) return false;
  const { width, height } = other.nodes.find((part) => part instanceof BuildingPicture) ?? { width: 80, height: 150 };
  return aside < (width / 2) * FILLED && below < FIGURE.up && below > -height - FIGURE.down;
}

export class TownLayer extends Node {
  /** The children in the order in which they were last drawn. */
  #drawn: readonly unknown[] = [];

  constructor() {
    super();
    this.on('placed', (node: Node) => node instanceof BuildingSprite || this.#look(node));
  }

  protected override reorder(child: Node): void {
    this.sortDirty = true;
    if (child instanceof BuildingSprite) super.reorder(child);
    else this.#look(child);
  }

  /** Figures pass most houses far away, so the town is drawn in another order only when it would show. */
  #look(figure: Node): void {
    const place = this.#drawn.indexOf(figure);
    const isWrong = (other: unknown, i: number) =>
      other instanceof Node &&
      !other.destroyed &&
      Node.inOrder(figure, other) > 0 !== place > i &&
      meets(figure, other);
    if (place >= 0 && !figure.culled && this.#drawn.some(isWrong)) super.reorder(figure);
  }

  override collectRenderables(...how: Parameters<Node['collectRenderables']>): void {
    super.collectRenderables(...how);
    this.#drawn = [...this.children];
  }

  /** A touch finds the house that is visible there, not the ground behind it. */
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
