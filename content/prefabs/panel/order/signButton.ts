import { ground, type Part, touch, ui } from '../../kit/index.ts';

/** A button with a sign in place of a caption. */
export const signButton = (name: string, sign: string): Part => ({
  type: 'Button',
  name,
  skin: ui('button_cream'),
  pressedSkin: ui('button_cream_pressed'),
  slice: ground.panel.slice,
  width: touch,
  height: 96,
  nodes: [{ type: 'Image', skin: sign, width: 60, height: 60, layout: { centerX: 0, centerY: -4 } }],
});
