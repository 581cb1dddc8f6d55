import {
  across,
  arrange,
  dialog,
  dim,
  label,
  layers,
  list,
  pressArea,
  Show,
  screen,
  size,
  space,
  ui,
} from '../../kit/index.ts';
import { doubled } from './doubled.ts';

const { width, height } = screen;
const WIDTH = width - 2 * space.l;
const HEIGHT = 212;

const names = ['Text.OutsideEventTab.nameId'];
const name = { look: 'title', fits: names, x: 196, y: 32, width: 336 } as const;

/** Something to do in and around the town. */
const entry = layers({ height: HEIGHT }, [
  layers({ ground: 'cell', x: 0, y: 0, width: 592, height: HEIGHT }, []),
  { type: 'Image', skin: ui('round_cream'), width: 152, height: 152, x: 24, y: 26 },
  { type: 'Image', name: 'Icon', width: 108, height: 108, x: 46, y: 42 },
  label('OrderName_0', { ...name, visible: false }),
  label('OrderName_1', name),
  layers({ name: 'DescBg', x: 196, y: 82, width: 336, height: 68 }, [
    label('Label', {
      look: 'small',
      lines: 2,
      leading: -4,
      valign: 'top',
      fits: ['Text.OutsideEventTab.funcText', Show.notOpenYet, Show.mealReady],
    }),
  ]),
  { type: 'Image', skin: ui('next'), width: 44, height: 44, x: 536, y: 80 },
  layers({ name: 'ItemBg', ground: 'trough', x: 196, y: 154, width: 200, height: 40 }, [
    label('Label', { fontSize: size.tight, fits: [`Text.${Show.mealBrings} 999*60`], align: 'center' }),
  ]),
  pressArea('ClickArea'),
]);

export default arrange(
  layers({ width, height }, [
    dim('Shade'),
    dialog({ name: 'Box', close: 'BackButton', host: 'kite', width: WIDTH, layout: { centerX: 0, centerY: 0 } }, [
      list('List', { rows: 4, gap: space.m }, entry),
      doubled(['Title_0', 'Title_1'], Show.activities, across(WIDTH)),
    ]),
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
