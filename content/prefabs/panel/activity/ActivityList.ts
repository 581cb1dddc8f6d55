import {
  color,
  column,
  inside,
  label,
  layers,
  list,
  page,
  plate,
  pressArea,
  roundButton,
  row,
  space,
  touch,
} from '../../kit/index.ts';
import { doubled } from './doubled.ts';

const HEIGHT = 200;
/** The rim around the pictures. */
const RIM = 10;

const names = [76825, 10784, 12176, 10999, 12194, 100019, 10825, 10880, 10719, 10988];
/** Where the board is on the picture that stands here first. */
const name = { look: 'title', fits: names, height: 56, layout: { centerX: -80, centerY: 15 } } as const;

/** An activity: its picture in a frame, which cuts off what is too high, and its name upon it. */
const activity = layers({ height: HEIGHT }, [
  plate('Frame', 'panel'),
  layers({ name: 'Window', x: RIM, y: RIM, width: 660 - 2 * RIM, height: HEIGHT - 2 * RIM, clip: true }, [
    { type: 'Image', name: 'Icon', skin: 'resources/image/banner/daily.png', layout: { centerX: 0, centerY: 0 } },
  ]),
  label('Name_0', { ...name, stroke: 10, strokeColor: color.cream }),
  label('Name_1', { ...name, stroke: 4, strokeColor: color.cream }),
  label('Name_2', name),
  layers({ name: 'DescBg', ground: 'trough', x: 24, y: 20, width: 180, height: 48, visible: false }, [
    label('Label', { look: 'small', fits: ['23h 59m', '23小时59分'], align: 'center' }),
  ]),
  pressArea('Button_List_1'),
]);

export default page([
  column({ name: 'Main', ...inside, gap: space.l }, [
    row({ gap: space.s }, [
      roundButton('BackButton', 'back'),
      doubled(['Title_1', 'Title'], 10985),
      { type: 'Node', width: touch, height: touch },
    ]),
    list('List_1', { gap: space.m }, activity),
  ]),
]);
