import {
  across,
  column,
  dialog,
  label,
  layers,
  list,
  meadow,
  type Part,
  popup,
  pressArea,
  roundButton,
  row,
  Show,
  space,
  ui,
} from '../../kit/index.ts';

const width = 672;
const height = 300;

/** How wide the list is. */
const inner = 592;
const HEART = 40;

/** A visitor stands in the evening light, beside a card with their name. */
const visitor = layers({ ground: 'cell', height }, [
  meadow(inner, height, 190),
  { type: 'Image', name: 'Head', width: 222, height: 286, x: 14, y: 2 },
  row({ ground: 'cell', x: 244, y: 56, width: inner - 264, height: 184, pad: [20, 0], gap: space.s }, [
    column({ gap: space.s, pack: 'center' }, [
      label('Name', { look: 'title', fontSize: 35, fits: ['TextItem.Profile.nameId'] }),
      label('Score', { fits: ['Favour:23/30', '好感:23/30'] }),
      list(
        'List_Heart',
        { sideways: true, columns: 5, fit: true, gap: 4, height: HEART },
        layers({ width: HEART, height: HEART }, [
          { type: 'Image', name: 'Heart', skin: ui('heart'), width: HEART, height: HEART },
        ]),
      ),
    ]),
    { type: 'Image', skin: ui('next'), width: 56, height: 56 },
  ]),
  pressArea('Button_List_1'),
]);

const title = (name: string, shown: boolean): Part =>
  label(name, { look: 'ribbon', textId: Show.visitors, align: 'center', height: 72, visible: shown });

/** Who is in town and would like something. The screen makes the box as high as the list. */
export default popup([
  dialog({ name: 'Main', width, layout: { centerX: 0, centerY: 0 } }, [
    list('List_1', { rows: 3, gap: space.m, fit: true }, visitor),
    layers({ name: 'Title', ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(width) }, [
      title('Title_0', true),
      title('Title_1', false),
      title('Title_2', false),
    ]),
    roundButton('BackButton', 'close', { x: width - 72, y: -36 }),
  ]),
]);
