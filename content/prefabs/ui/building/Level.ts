import { arrange, label, ui } from '../../kit/index.ts';

/** The sign with a building's level. The arrow says that it can rise; the town shows it over the roof. */
export default arrange({
  type: 'Image',
  skin: ui('sign_5'),
  scale: { x: 1.1, y: 1.1 },
  nodes: [
    label('Label', {
      look: 'toast',
      fontSize: 36,
      bold: true,
      fits: ['30'],
      align: 'center',
      x: 32,
      y: 39,
      width: 40,
      height: 46,
      // Its place is that of a lower line in the same middle.
      anchorY: 10 / 46,
    }),
    {
      type: 'Image',
      name: 'Upgrade',
      skin: ui('rise'),
      anchorX: 0.5,
      anchorY: 1,
      scale: { x: 0.8, y: 0.8 },
      visible: false,
    },
  ],
});
