import { game } from '../../core/game.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { make, type Node, type NodeSpec, stage } from '../../engine/index.ts';

/** Between the box and what is to be pressed: the hand that points there has room. */
const GAP = 64;

/** A box over everything, with what is to be done. */
export class TipsBox {
  #box?: Node;

  show(words: string, y?: number): void {
    const box = this.#made;
    box?.fill({ visible: true, ...(y === undefined ? {} : { y }) });
    box?.find('Des')?.fill(words);
  }

  /** Goes below what is to be pressed if it would cover that, or above where the screen ends. */
  avoid(node: Node): void {
    const box = this.#box;
    if (!box || box.destroyed || !box.visible) return;
    const [top, bottom] = [node.toStage(0, 0).y, node.toStage(0, node.height).y];
    if (bottom < box.y || top > box.y + box.height) return;
    const below = bottom + GAP;
    box.y = below + box.height <= stage.height ? below : top - GAP - box.height;
  }

  hide(): void {
    if (this.#box && !this.#box.destroyed) this.#box.visible = false;
  }

  get #made(): Node | undefined {
    if (this.#box && !this.#box.destroyed) return this.#box;
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.Rookie_TipsBox);
    if (!prefab) return void console.error('TipsBox prefab not found');
    this.#box = stage.find('root.Scene2D.Other')?.add(make(prefab));
    this.#box?.fill({ zOrder: 20 });
    return this.#box;
  }
}
