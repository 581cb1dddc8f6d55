import { arrange, label, ui } from '../../kit/index.ts';

/** The sign with a building's level; the arrow says that it can rise. */
export default arrange({
  type: 'Image',
  skin: ui('level'),
  nodes: [
    label('Label', { look: 'caption', fits: ['30'], align: 'center', x: 12, y: 19, width: 40, height: 26 }),
    { type: 'Image', name: 'Upgrade', skin: ui('arrow_up'), layout: { right: -28, top: -12 }, visible: false },
  ],
});
