import { game } from '../../core/game.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { make, type Node, type NodeSpec, stage } from '../../engine/index.ts';

/** A box over everything, with what is to be done. */
export class TipsBox {
  #box?: Node;

  show(words: string, y?: number): void {
    const box = this.#made;
    box?.fill({ visible: true, ...(y === undefined ? {} : { y }) });
    box?.find('Des')?.fill(words);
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
