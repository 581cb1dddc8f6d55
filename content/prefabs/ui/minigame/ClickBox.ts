import { arrange, pressArea, screen } from '../../kit/index.ts';

/** One of the areas between which a cook works; the game makes it as high as there is room for. */
export default arrange({
  type: 'Node',
  name: 'ClickBox',
  width: screen.width,
  height: 200,
  nodes: [pressArea('ClickBtn')],
});
