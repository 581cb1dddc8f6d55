import { arrange, ui } from '../../kit/index.ts';

/** Floats over a building where something waits; "Icon" shows what. */
export default arrange({
  type: 'Button',
  skin: ui('bubble'),
  width: 112,
  height: 112,
  nodes: [{ type: 'Image', name: 'Icon', width: 64, height: 64, layout: { centerX: 0, centerY: -10 } }],
});
