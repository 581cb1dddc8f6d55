import { game } from '../../core/game.ts';
import { area, type Node, Shape, stage } from '../../engine/index.ts';

/** The light reaches a little beyond the node, with round corners. */
const MORE = 16;
const ROUND = 36;

/** The sign over locked land would also be visible in the hole. */
const showLandSign = (isShown: boolean) => game.BuildingManager.getUtil('Home')?.setUnlockButtonVisible(isShown);

/** Darkens the screen except for a hole. Taps reach only the nodes in the hole. */
export class LightBox {
  /** What lies in the hole. */
  #lit?: Node;

  get #box(): Node | undefined {
    return stage.find('root.Scene2D.Other.LightBox');
  }

  /** The hole is a little larger than this node. */
  showAround(node: Node): void {
    this.#lit = node;
    stage.on('resize', this.#draw, this);
    this.#draw();
    showLandSign(false);
  }

  #draw(): void {
    const box = this.#box;
    const node = this.#lit;
    if (!box || !node || node.destroyed) return;
    const [near, far] = [node.toStage(0, 0), node.toStage(node.width, node.height)];
    const [{ x, y }, end] = [box.fromStage(near.x, near.y), box.fromStage(far.x, far.y)];
    const hole = [x - MORE, y - MORE, end.x - x + 2 * MORE, end.y - y + 2 * MORE] as const;
    // The town fills the whole screen, the box only the panels' part of it.
    const from = box.fromStage(0, 0);
    const to = box.fromStage(stage.width, stage.height);
    const rect = [from.x, from.y, to.x - from.x, to.y - from.y] as const;
    const hitArea = area.without(area.rectangle(...rect), area.rectangle(...hole));
    Object.assign(box, { visible: true, mouseThrough: false, zOrder: 10, hitArea, cached: true });
    const part = (name: string, look: object) =>
      box.child(name) ?? box.add(Object.assign(new Shape(), { name, ...look }));
    part('Mask', { alpha: 0.5 }).fill({ drawings: [{ rect, fill: '#000000' }] });
    part('Circle', { erase: true }).fill({ drawings: [{ rect: hole, radius: ROUND, fill: '#ffffff' }] });
    box.updateCacheTexture();
  }

  /** The cached picture is as large as the screen, so it is freed. */
  hide(): void {
    stage.off('resize', this.#draw, this);
    const box = this.#box;
    if (!box?.visible) return;
    Object.assign(box, { visible: false, cached: false });
    showLandSign(true);
  }
}
