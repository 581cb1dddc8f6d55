import { arrange, color, pressArea, screen, ui } from '../../kit/index.ts';

const inked = { stroke: color.brown, strokeWidth: 4 } as const;

/** One of the areas between which a cook works; the game makes it as high as there is room for. */
export default arrange({
  type: 'Node',
  name: 'ClickBox',
  width: screen.width,
  height: 200,
  nodes: [
    pressArea('ClickBtn'),
    // The joint between two planks, from one edge of a wide screen to the other.
    {
      type: 'Image',
      name: 'Line',
      skin: ui('white'),
      color: '#cf9f5e',
      layout: { left: -4 * screen.width, right: -4 * screen.width, bottom: -3 },
      height: 6,
    },
    // All areas have the same, since the best one is for the player to find.
    {
      type: 'Shape',
      name: 'Target',
      width: 88,
      height: 88,
      layout: { left: 22, centerY: 0 },
      drawings: [
        { circle: [44, 48, 42], fill: '#b9533a', ...inked },
        { circle: [44, 44, 42], fill: '#ec8f6a', ...inked },
        { circle: [44, 44, 27], fill: color.cream },
        { circle: [44, 44, 12], fill: '#d9583f' },
      ],
    },
  ],
});
