import { game } from '../../src/core/game.ts';
import { Button, type Node, oneOf, random, stage, TextInput } from '../../src/engine/index.ts';

function* buttonsIn(node: Node | undefined): Generator<Node> {
  if (!node?.visible) return;
  if (node instanceof Button || node instanceof TextInput) yield node;
  for (const child of node.nodes) yield* buttonsIn(child);
}

/** The buttons and text fields of the panel in front. */
export const buttons = () => [...buttonsIn(game.PanelManager.curCtrl?.panel)];
export const someButton = () => oneOf(buttons());

export const somewhere = () => ({ x: random() * stage.width, y: random() * stage.height });
export const placeOf = (node: Node | undefined) => node?.toStage(node.width / 2, node.height / 2) ?? somewhere();

/** Lists reach beyond the screen, but no finger does. */
export function isOnScreen(button: Node): boolean {
  const { x, y } = placeOf(button);
  return x >= 0 && y >= 0 && x < stage.width && y < stage.height;
}

/** Whether nothing covers the button. */
export function isOpen(button: Node): boolean {
  const { x, y } = placeOf(button);
  return isOnScreen(button) && stage.root.hit(x, y) === button;
}
