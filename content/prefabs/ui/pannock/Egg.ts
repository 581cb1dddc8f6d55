import { arrange, keys, ui } from '../../kit/index.ts';

/** An egg on the dough; "Place" lets it drop there. */
export default arrange({
  type: 'Animator',
  width: 96,
  height: 96,
  anchorX: 0.5,
  anchorY: 0.5,
  motions: {
    Place: {
      tracks: {
        '': { 'scale.x': keys({ 0: 0.7, 180: 1.15, 300: 1 }), 'scale.y': keys({ 0: 1.1, 180: 0.85, 300: 1 }) },
        Image: { y: keys({ 0: -60, 180: 0 }), alpha: keys({ 0: 0, 90: 1 }) },
      },
    },
  },
  nodes: [{ type: 'Image', name: 'Image', skin: ui('egg_open') }],
});
