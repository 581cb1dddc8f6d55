import { Node, Skeleton } from '../engine/index.ts';
import { GlobalConfig } from './GlobalConfig.ts';

/** Makes and changes animated figures; on weak machines there are none. */
export class AnimationManager {
  /** Adds a figure that stands in the middle of the parent's lower edge. */
  createSpine(url: string, parent: Node, animation = 'Idle', skin = 'Default'): Node {
    const place = { name: 'Spine', width: 1, height: 1, x: parent.width / 2, y: parent.height };
    if (GlobalConfig.EnableLowPerformance) return parent.add(Object.assign(new Node(), place));
    return parent.add(Object.assign(new Skeleton(), place, { skin, animation, source: url }));
  }

  /** Replaces a figure, or starts another animation of the same figure. An animation that runs already goes on. */
  replaceSpine(url: string, figure: Skeleton, animation = 'Idle', skin = 'Default'): void {
    if (GlobalConfig.EnableLowPerformance) return;
    // The new figure may lack the skin and the animation of the old one.
    if (figure.source !== url) figure.source = '';
    Object.assign(figure, { visible: true, skin, animation, source: url });
  }
}
