import { arrange, pressArea, screen, ui } from '../../kit/index.ts';

/** One of the areas between which a cook works; the game makes it as high as there is room for. */
export default arrange({
  type: 'Node',
  name: 'ClickBox',
  width: screen.width,
  height: 200,
  nodes: [
    pressArea('ClickBtn'),
    { type: 'Image', skin: ui('hand'), x: 76, width: 76, height: 76, layout: { centerY: 0 } },
    { type: 'Image', name: 'Line', skin: ui('stitches'), layout: { left: 24, right: 24, bottom: -3 }, height: 6 },
  ],
});
