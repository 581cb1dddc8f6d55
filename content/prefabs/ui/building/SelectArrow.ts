import { arrange, color, layers, ui } from '../../kit/index.ts';

const size = { width: 72, height: 88 };

/** Fills while a finger holds a building, until it can be moved. "Box" grows up to the height at which it stands. */
export default arrange(
  layers(size, [
    { type: 'Image', skin: ui('hold_rim') },
    layers('Sprite', [
      { type: 'Image', skin: ui('hold'), masks: true },
      {
        type: 'Image',
        name: 'Box',
        skin: ui('white'),
        color: color.jade,
        x: 0,
        y: 88,
        anchorY: 1,
        width: 72,
        height: 0,
      },
    ]),
  ]),
);
