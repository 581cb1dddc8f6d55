import { Button, ease, frames, Image, Label, type Node, type Point, random, tweens } from '../engine/index.ts';
import { game } from './game.ts';
import type { Picture } from './named.gen.ts';

export function setGray(node: Node, gray = true): void {
  node.gray = gray;
}

/** Greys every picture, button and text below a node. */
export function setAllGray(container: Node, gray = true): void {
  for (const node of container.nodes) {
    if (node instanceof Image || node instanceof Button || node instanceof Label) node.gray = gray;
    setAllGray(node, gray);
  }
}

/** At most 30 coins burst from one point, then all fly to another. */
export function coinExplosionEffect(image: string | Picture, parent: Node, from: Point, to: Point, count = 30): void {
  const skin = typeof image === 'number' ? game.JsonTool.getExcelData('ResourceUI', image)?.url : image;
  for (let i = 0; i < Math.min(count, 30); i++) {
    const coin = parent.add(Object.assign(new Image(), { skin, anchorX: 0.5, anchorY: 0.5, x: from.x, y: from.y }));
    const angle = random() * 2 * Math.PI;
    const radius = 200 * Math.sqrt(random());
    const spread = {
      x: from.x + Math.cos(angle) * radius,
      y: from.y + Math.sin(angle) * radius,
      angle: 360 * (random() - 0.5),
    };
    tweens.to(coin, spread, 300, { delay: 10 * i, ease: ease.Back.Out });
    frames.once(800, coin, () => {
      const end = { x: to.x, y: to.y, scale: { x: 0.3, y: 0.3 }, alpha: 0.6 };
      tweens.to(coin, end, 500, { ease: ease.Sinusoidal.In, done: () => coin.destroy() });
    });
  }
}

/** Pictures that rise in the container over and over, until they are removed. */
export function createFloatItems(container: Node, skin: string, count = 5): void {
  for (let i = 0; i < count; i++) {
    const item = container.add(Object.assign(new Image(), { skin, anchorX: 0.5, anchorY: 0.5 }));
    const rise = () => {
      item.x = random() * 0.6 * container.width;
      // Words stand in the lower half.
      item.y = container.height * (0.3 + 0.2 * random());
      item.alpha = 0.6 + 0.4 * random();
      item.scale.set(0.3 + 0.4 * random());
      const x = item.x + 100 * (random() - 0.5);
      tweens.to(item, { x, y: -50 }, 800 + 500 * random(), { done: rise });
    };
    rise();
  }
}

export function removeFloatItems(container: Node): void {
  for (const item of container.nodes) item.destroy();
}
