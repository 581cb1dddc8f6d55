import { game } from '../../core/game.ts';
import { area, type Node, Shape, stage } from '../../engine/index.ts';

const RADIUS = 150;

/** The sign over locked land would also be visible in the hole. */
const showLandSign = (isShown: boolean) => game.BuildingManager.getUtil('Home')?.setUnlockButtonVisible(isShown);

/** Darkens the screen except for a hole. Taps reach only the nodes in the hole. */
export class LightBox {
  get #box(): Node | undefined {
    return stage.find('root.Scene2D.Other.LightBox');
  }

  /** The middle of this node is that of the hole. */
  showAround(node: Node): void {
    const box = this.#box;
    if (!box) return;
    const middle = node.toStage(node.width / 2, node.height / 2);
    const { x, y } = box.fromStage(middle.x, middle.y);
    // The town fills the whole screen, the box only the panels' part of it.
    const from = box.fromStage(0, 0);
    const to = box.fromStage(stage.width, stage.height);
    const rect = [from.x, from.y, to.x - from.x, to.y - from.y] as const;
    const hitArea = area.without(area.rectangle(...rect), area.circle(x, y, RADIUS));
    Object.assign(box, { visible: true, mouseThrough: false, zOrder: 10, hitArea, cached: true });
    const part = (name: string, look: object) =>
      box.child(name) ?? box.add(Object.assign(new Shape(), { name, ...look }));
    part('Mask', { alpha: 0.5 }).fill({ drawings: [{ rect, fill: '#000000' }] });
    part('Circle', { erase: true }).fill({ drawings: [{ circle: [x, y, RADIUS], fill: '#ffffff' }] });
    box.updateCacheTexture();
    showLandSign(false);
  }

  /** The cached picture is as large as the screen, so it is freed. */
  hide(): void {
    const box = this.#box;
    if (!box?.visible) return;
    Object.assign(box, { visible: false, cached: false });
    showLandSign(true);
  }
}
