import { game } from '../../core/game.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { type Node, stage } from '../../engine/index.ts';

/** The distance between the box and the button, with room for the pointing hand. */
const GAP = 64;

/** The distance to what it leaves in view. */
const EDGE = 16;

/** A box over all panels with the text of the step. */
export class TipsBox {
  #box?: Node;

  show(words: string, y?: number): void {
    const box = this.#made;
    box?.fill({ visible: true, ...(y === undefined ? {} : { y }) });
    box?.find('Des')?.fill(words);
  }

  /** Stays above a node that it would cover. */
  stayAbove(node: Node): void {
    const box = this.#shown;
    if (box) box.y = Math.min(box.y, node.toStage(0, 0).y - EDGE - box.height);
  }

  /** Moves below the node if the box would cover it, or above it at the end of the screen. */
  avoid(node: Node): void {
    const box = this.#shown;
    if (!box) return;
    const [top, bottom] = [node.toStage(0, 0).y, node.toStage(0, node.height).y];
    if (bottom < box.y || top > box.y + box.height) return;
    const below = bottom + GAP;
    box.y = below + box.height <= stage.height ? below : top - GAP - box.height;
  }

  hide(): void {
    if (this.#shown) this.#shown.visible = false;
  }

  get #shown(): Node | undefined {
    return this.#box?.visible && !this.#box.destroyed ? this.#box : undefined;
  }

  get #made(): Node | undefined {
    if (this.#box && !this.#box.destroyed) return this.#box;
    const box = game.ResourceManager.make(PrefabsConfig.Rookie_TipsBox) as Node;
    this.#box = stage.find('root.Scene2D.Other')?.add(box);
    this.#box?.fill({ zOrder: 20 });
    return this.#box;
  }
}
