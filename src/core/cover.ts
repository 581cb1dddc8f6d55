import { DESIGN, frames, Image, type Node } from '../engine/index.ts';

/** The ground picture of full screens. */
const PAGE = 'resources/image/kit/panel.png';

/** Whether a node, or what fills it, is a page that hides all below it. */
function hides(node: Node): boolean {
  const { width, height } = DESIGN;
  if (!node.visible || node.alpha < 1 || node.x || node.y || node.width < width || node.height < height) return false;
  return (node instanceof Image && node.skin === PAGE) || node.nodes.some(hides);
}

/**
 * Hides the nodes below a full screen. Otherwise a phone would draw the whole town behind it, sixty times a second. The
 * town reaches to all edges and hides the background.
 */
export function leaveOutCovered(screens: Node, background: Node): void {
  frames.animate(screens, () => {
    let covered = false;
    for (const node of screens.nodes.reverse()) {
      if (node.culled !== covered) node.culled = covered;
      covered ||= hides(node);
    }
    const town = screens.child('HomeViewRoot');
    background.culled = town?.visible === true && town.alpha === 1 && !town.culled && screens.visible;
  });
}
