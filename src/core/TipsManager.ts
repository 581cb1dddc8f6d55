import { type Label, make, type Node, type NodeSpec, stage, tweens } from '../engine/index.ts';
import { game, service } from './game.ts';
import { PrefabsConfig } from './resourceLists.ts';

/** Between two toasts. */
const SPACING = 10;

const colors = ['#fff7e2', '#d9791b', '#c0beb9', '#85e4ea', '#fed73d'];

/** Short texts that appear at the bottom, push the earlier ones up and fade away. */
export class TipsManager {
  /** On screen, the oldest first. */
  #tips: Node[] = [];

  /** Shows a text, or a "Text" id, in one of five colours. */
  showTip(text: string | number, kind = 1): void {
    const layer = stage.find('root.Scene2D.Other.TipsPanel');
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig[1005]);
    if (!layer || !prefab) return;
    const tip = make(prefab);
    const label = tip.find<Label>('TipsText');
    if (label) {
      label.text = typeof text === 'number' ? game.StringUtil.getString('Text', text) : text;
      label.color = colors[kind - 1] ?? '#f02894';
    }
    const step = tip.height + SPACING;
    this.#tips.forEach((earlier, i) => {
      const y = layer.height - (this.#tips.length - i) * step;
      earlier.y = y + step;
      tweens.to(earlier, { y }, 100);
    });
    tip.y = layer.height;
    layer.add(tip);
    this.#tips.push(tip);
    tweens.to(tip, { alpha: 0 }, 1000, { delay: 1000, done: () => this.#remove(tip) });
    for (const old of this.#tips) if (old.y <= old.height) this.#remove(old);
  }

  #remove(tip: Node): void {
    this.#tips = this.#tips.filter((other) => other !== tip);
    tip.destroy();
  }
}

declare module './game.ts' {
  interface Game {
    TipsManager: TipsManager;
  }
}
service('TipsManager', () => new TipsManager());
