import { arrange, keys, type Part, scaling, softKeys, ui } from '../../kit/index.ts';

const size = 112;
const middle = { anchorX: 0.5, anchorY: 0.5, x: size / 2, y: size / 2 };

const round = (name: string, skin: string, width: number): Part => ({
  type: 'Image',
  name,
  skin: ui(skin),
  width,
  height: width,
  ...middle,
});

/** Points at what the player is to press: rings spread where a finger taps. The screen may colour both of them. */
export default arrange({
  type: 'Animator',
  name: 'Cursor',
  width: size,
  height: size,
  mouseEnabled: false,
  motions: {
    Cursor_Hand_Loop: {
      loop: true,
      tracks: {
        Hand: {
          x: softKeys({ 0: 28, 350: 14, 700: 28, 1200: 28 }),
          y: softKeys({ 0: 66, 350: 50, 700: 66, 1200: 66 }),
        },
        Inner: { alpha: keys({ 0: 0.4, 350: 1, 900: 0.4, 1200: 0.4 }) },
        Outer: {
          ...scaling({ 0: 0.5, 350: 0.5, 1000: 1.3, 1200: 1.3 }),
          alpha: keys({ 0: 0, 340: 0, 350: 1, 1000: 0, 1200: 0 }),
        },
      },
    },
  },
  nodes: [round('Outer', 'ring', size), round('Inner', 'disc', 56), { type: 'Image', name: 'Hand', skin: ui('hand') }],
});
