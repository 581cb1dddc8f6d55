import { arrange, label, layers, ui } from '../../kit/index.ts';

const size = 204;

/** A thought that drifts about: pressed until it pops. "Image" is its form while it flies away. */
export default arrange({
  type: 'Button',
  width: size,
  height: size,
  anchorX: 0.5,
  anchorY: 0.5,
  nodes: [
    layers({ name: 'HBox', x: 0, y: 0, width: size, height: size }, [
      { type: 'Image', name: 'Image', skin: ui('disc') },
      label('Text', {
        fontSize: 28,
        bold: true,
        lines: 3,
        leading: -5,
        width: 150,
        align: 'center',
        fits: ['TextDistractingGame.*'],
      }),
      { type: 'Image', name: 'Lock', skin: ui('lock'), x: size - 56, y: 8, visible: false },
    ]),
    { type: 'Image', name: 'Image', skin: ui('disc'), width: size, height: size, visible: false },
  ],
});
