import { arrange, ui } from '../../kit/index.ts';

/** Floats over a character who has something to say or to give. */
export default arrange({
  type: 'Image',
  skin: ui('bubble'),
  width: 96,
  height: 96,
  // Its tip is over the head, and not in the face.
  anchorY: 0.75,
  nodes: [{ type: 'Image', name: 'Icon', layout: { centerX: 0, centerY: -8 } }],
});
