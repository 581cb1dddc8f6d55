import { DESIGN, frames, Image, type Node } from '../engine/index.ts';

/** What full screens stand on. */
const PAGE = 'resources/image/kit/panel.png';

/** Whether a node, or what fills it, is a page that hides all below it. */
function hides(node: Node): boolean {
  const { width, height } = DESIGN;
  if (!node.visible || node.alpha < 1 || node.x || node.y || node.width < width || node.height < height) return false;
  return (node instanceof Image && node.skin === PAGE) || node.nodes.some(hides);
}

/** Leaves out what lies below a full screen: a phone would draw the whole town sixty times a second for nobody. */
export function leaveOutCovered(screens: Node): void {
  frames.animate(screens, () => {
    let covered = false;
    for (const node of screens.nodes.reverse()) {
      if (node.culled !== covered) node.culled = covered;
      covered ||= hides(node);
    }
  });
}
