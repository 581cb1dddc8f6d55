import type { NodeSpec } from '../../src/engine/index.ts';
import { screen, townParts } from './kit/index.ts';

/** The town at the foot of pages. */
export default {
  type: 'Shape',
  name: 'Town',
  width: screen.width,
  height: screen.height,
  ...townParts,
} satisfies NodeSpec;
