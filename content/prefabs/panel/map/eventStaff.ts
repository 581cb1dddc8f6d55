import {
  button,
  color,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  roundButton,
  Show,
  samples,
  space,
  title,
  touch,
  ui,
} from '../../kit/index.ts';
import { staffCard, stars } from '../../kit/staff.ts';

const width = 290;
const tall = 372;

/** Drawn round a card that has been picked. */
const picked: Part = {
  type: 'Node',
  name: 'Frame',
  x: 0,
  y: 0,
  width,
  height: tall,
  visible: false,
  nodes: [
    {
      type: 'Shape',
      drawings: [{ rect: [4, 4, width - 8, tall - 8], radius: 20, stroke: color.jade, strokeWidth: 10 }],
    },
    { type: 'Image', skin: ui('check'), x: width - 68, y: 64, width: 56, height: 56 },
  ],
};

const card = layers({ width, height: tall + 48 }, [
  staffCard('Card', { width, frame: 'Plate', x: 0, y: 0 }, [
    stars('Star', 30, { x: 76, y: 24 }),
    label('Label', { look: 'tinted', textId: Show.onBounty, align: 'center', x: 14, y: 170, width: width - 28 }),
  ]),
  picked,
  label('Level', { look: 'small', fits: [`Text.${Show.level} 100`], x: 6, y: tall + 10, width: 140 }),
  layers({ name: 'Bottom_2', x: 150, y: tall + 4, width: 140, height: 42 }, [
    { type: 'Image', skin: 'resources/image/sign/score.png', x: 0, y: 7, width: 28, height: 28 },
    label('Score', { look: 'small', bold: true, fits: samples.count, align: 'right', x: 36, y: 6, width: 98 }),
  ]),
  pressArea('Button_List_2'),
]);

/** Who can be sent to an event. Below them stands what it needs. */
export const staff: Part = layers(
  { name: 'Card', ground: 'panel', x: space.l, y: 230, width: 672, height: 1130, visible: false },
  [
    { ...title('Title', Show.staff), x: touch, y: -36, width: 672 - 2 * touch } as Part,
    roundButton('CloseButton', 'close', { x: 604, y: -44 }),
    layers({ name: 'List', x: 0, y: 64, width: 672, height: 1050 }, [
      list('List_2', { columns: 2, gap: space.m, x: 24, y: 0, width: 624, height: 850 }, card),
      layers({ name: 'BottomBox', x: 24, y: 874, width: 624, height: 156 }, [
        plate('', 'inset'),
        label('Label', {
          fits: ['Needs Total Bookkeeper ally score ≥1200, count ≤3', '需要 账房的员工总评分≥1200，最多3人'],
          lines: 3,
          x: 24,
          y: 20,
          width: 340,
        }),
        { type: 'Node', name: 'NeedBtn', mouseThrough: false, x: 0, y: 0, width: 376, height: 156 },
        button('DispatchBtn', { color: 'jade', textId: Show.sendStaff, x: 392, y: 34, width: 208 }),
      ]),
    ]),
  ],
);
