import {
  across,
  column,
  dialog,
  label,
  layers,
  list,
  type Part,
  popup,
  pressArea,
  roundButton,
  row,
  space,
  ui,
} from '../../kit/index.ts';

const width = 672;
const height = 300;

const visitor = row({ ground: 'cell', height, pad: [space.m, 0], gap: space.m }, [
  { type: 'Image', name: 'Head', width: 217, height: 280, x: space.m, y: height - 285 },
  { type: 'Node', width: 217 },
  column({ gap: space.s }, [
    label('Name', { look: 'title', fits: ['TextItem.Profile.nameId'] }),
    label('Score', { fits: ['Favour:23/30', '好感:23/30'] }),
    list(
      'List_Heart',
      { sideways: true, columns: 5, fit: true, gap: space.s, height: 44 },
      layers({ width: 44, height: 44 }, [{ type: 'Image', name: 'Heart', skin: ui('heart'), width: 44, height: 44 }]),
    ),
  ]),
  { type: 'Image', skin: ui('next'), width: 56, height: 56 },
  pressArea('Button_List_1'),
]);

const title = (name: string, shown: boolean): Part =>
  label(name, { look: 'ribbon', textId: 12092, align: 'center', height: 72, visible: shown });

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
