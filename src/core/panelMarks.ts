import { type Label, type Node, Shape } from '../engine/index.ts';
import { game } from './game.ts';
import { PrefabsConfig } from './resourceLists.ts';

/** The drawing order of marks. They are children of the panel: lists and boxes would arrange them with their nodes. */
const IN_FRONT = 999;

/** Frames an area that begins at a point of a node. */
export function frameOn(
  panel: Node,
  node: Node,
  left: number,
  top: number,
  { width, height }: { width: number; height: number },
): Shape {
  const corner = (x: number, y: number) => pointOf(panel, node, left + x, top + y);
  const polygon = [corner(0, 0), corner(width, 0), corner(width, height), corner(0, height)].flat();
  const frame = panel.add(new Shape());
  frame.draw({ polygon, stroke: '#f31041ff', strokeWidth: 2 });
  frame.zOrder = IN_FRONT;
  return frame;
}

export function nameOver(panel: Node, node: Node, text: string): Node | undefined {
  const box = game.ResourceManager.make(PrefabsConfig.ButtonName);
  if (!box) return undefined;
  panel.add(box);
  const [x, y] = pointOf(panel, node, node.width / 2, 0);
  Object.assign(box, { x, y: y - 10, zOrder: IN_FRONT });
  const label = box.find<Label>('Label');
  if (label) label.text = text;
  return box;
}

function pointOf(panel: Node, node: Node, left: number, top: number): [x: number, y: number] {
  const onStage = node.toStage(left, top);
  const { x, y } = panel.fromStage(onStage.x, onStage.y);
  return [x, y];
}
