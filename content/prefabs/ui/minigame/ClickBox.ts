import { arrange, pressArea, screen, ui } from '../../kit/index.ts';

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
  ],
});
