import {
  button,
  dialog,
  inside,
  label,
  layers,
  paragraph,
  popup,
  row,
  Show,
  scrolling,
  space,
  touch,
} from '../../kit/index.ts';

const { width } = inside;
const inner = width - 2 * space.xl;
const FOUR_LINES = 184;

/** How something is played, page by page. The town's news run above its title. */
export default popup([
  dialog({ name: 'GamePlay', close: 'BackButton', width, layout: { centerX: 0, centerY: 60 } }, [
    layers('Bottom', [{ type: 'Image', name: 'Image', width: inner, height: inner * 0.6 }]),
    scrolling('TextPanel', paragraph('Des', { fits: ['Text.GameIntro.textId'], leading: space.s }), {
      height: FOUR_LINES,
    }),
    row({ gap: space.s }, [
      button('LastBtn', { fits: [Show.previous], wide: true }),
      label('Page', { align: 'center', fits: [`Text.${Show.progress} 8 8`], width: 72 }),
      button('NextBtn', { color: 'jade', fits: [Show.next], wide: true }),
    ]),
    layers(
      {
        name: 'Title',
        ground: 'title',
        x: touch,
        y: -36,
        width: width - 2 * touch,
        height: 80,
        pad: [48, 0],
        align: 'start',
      },
      [label('Title', { look: 'ribbon', fits: ['Text.GameIntro.tittleId'], align: 'center', height: 72 })],
    ),
  ]),
]);
