import {
  across,
  arrange,
  dialog,
  dim,
  label,
  layers,
  list,
  type Part,
  paragraph,
  plate,
  pressArea,
  Show,
  screen,
  size,
  space,
  townsperson,
  ui,
} from '../../kit/index.ts';
import { doubled } from './doubled.ts';

const { width, height } = screen;
const WIDTH = width - 2 * space.l;
const HEIGHT = 200;
/** The rim around the pictures. */
const RIM = 13;

const names = ['Text.OutsideEventTab.nameId'];
const name = { look: 'title', fits: names, x: 32, width: 360 } as const;

/** Something to do in and around the town, on a picture that leaves room for words on its left. The screen sets their heights. */
const entry = layers({ height: HEIGHT }, [
  plate('Frame', 'panel'),
  { type: 'Image', name: 'Icon', x: RIM, y: RIM },
  label('OrderName_0', { ...name, visible: false }),
  label('OrderName_1', name),
  layers({ name: 'DescBg', x: 32, width: 360, height: 68 }, [
    paragraph('Label', {
      look: 'small',
      x: 0,
      y: 0,
      width: 360,
      leading: -4,
      fits: ['Text.OutsideEventTab.funcText', Show.notOpenYet, Show.mealReady],
    }),
  ]),
  layers({ name: 'ItemBg', ground: 'trough', x: 32, width: 200, height: 40 }, [
    label('Label', { fontSize: size.tight, fits: [`Text.${Show.mealBrings} 999*60`], align: 'center' }),
  ]),
  { type: 'Image', name: 'Lock', skin: ui('lock'), width: 60, height: 60, x: 416, y: 112 },
  pressArea('ClickArea'),
]);

/** He holds his kite where it hides nothing of the screen behind. */
const kiteFlyer = { ...townsperson('kite'), anchorX: 0.5, scale: { x: -1, y: 1 } } as Part;

export default arrange(
  layers({ width, height }, [
    dim('Shade'),
    dialog(
      {
        name: 'Box',
        close: 'BackButton',
        open: true,
        lit: false,
        width: WIDTH,
        pad: [space.l, 64, space.l],
        layout: { centerX: 0, centerY: 0 },
      },
      [
        kiteFlyer,
        list('List', { rows: 4, gap: space.m }, entry),
        doubled(['Title_0', 'Title_1'], Show.activities, across(WIDTH)),
      ],
    ),
    dim('AnimBg', { visible: false }),
    {
      type: 'Skeleton',
      name: 'EatingAnimation',
      source: 'resources/spine/eater.skel',
      width: 400,
      height: 400,
      layout: { centerX: 0, centerY: 0 },
      visible: false,
    },
  ]),
);
