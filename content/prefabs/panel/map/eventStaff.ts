import {
  button,
  color,
  ground,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  roundButton,
  samples,
  space,
  title,
  touch,
  ui,
} from '../../kit/index.ts';

const CARD = { width: 198, height: 258 } as const;
const EDGE = 7;
const photo = { x: EDGE, y: EDGE, width: CARD.width - 2 * EDGE, height: CARD.height - 2 * EDGE } as const;

const STAR = 20;

/** Six places for stars, "1" to "6". */
const starLine = layers({ width: 6 * STAR, height: STAR }, [
  ...[1, 2, 3, 4, 5, 6].map(
    (place): Part => ({
      type: 'Image',
      name: `${place}`,
      skin: ui('star'),
      x: (place - 1) * STAR,
      y: 0,
      width: STAR,
      height: STAR,
    }),
  ),
]);

/** Drawn round a card that has been picked. */
const picked: Part = {
  type: 'Node',
  name: 'Frame',
  x: 0,
  y: 0,
  ...CARD,
  visible: false,
  nodes: [
    {
      type: 'Shape',
      drawings: [{ rect: [4, 4, CARD.width - 8, CARD.height - 8], radius: 20, stroke: color.jade, strokeWidth: 10 }],
    },
    { type: 'Image', skin: ui('check'), x: CARD.width - 60, y: 40, width: 56, height: 56 },
  ],
};

const card = layers({ width: CARD.width, height: CARD.height + 48 }, [
  { type: 'Image', skin: ground.field.skin, slice: ground.field.slice, x: 0, y: 0, ...CARD },
  { type: 'Image', name: 'Bg', ...photo },
  { type: 'Image', name: 'Icon', ...photo },
  { type: 'Image', name: 'Bg_1', skin: ui('shade'), slice: [3, 3, 3, 3], ...photo, visible: false },
  { type: 'Image', name: 'Icon_1', alpha: 0.6, ...photo, visible: false },
  { type: 'Image', name: 'Career', x: 12, y: 12, width: 44, height: 44 },
  { ...list('List_3', { fit: true, gap: 0, x: 66, y: 14, width: 6 * STAR }, starLine), bar: false } as Part,
  { type: 'Image', name: 'Bottom', x: EDGE, y: 195, width: photo.width, height: 56 },
  label('Name', { look: 'caption', fits: ['TextItem.Card.nameId'], align: 'center', x: 14, y: 207, width: 170 }),
  label('Label', {
    look: 'tinted',
    fits: ['On a bounty', '悬赏中'],
    align: 'center',
    lines: 2,
    x: 14,
    y: 100,
    width: 170,
  }),
  picked,
  label('Level', { look: 'small', fits: ['Level 100', '100级'], x: 6, y: CARD.height + 10, width: 92 }),
  layers({ name: 'Bottom_2', x: 100, y: CARD.height + 4, width: 98, height: 42 }, [
    { type: 'Image', skin: 'resources/image/sign/score.png', x: 0, y: 7, width: 28, height: 28 },
    label('Score', { look: 'small', bold: true, fits: samples.count, align: 'right', x: 30, y: 6, width: 68 }),
  ]),
  pressArea('Button_List_2'),
]);

/** Who can be sent to an event. Below them stands what it needs. */
export const staff: Part = layers(
  { name: 'Card', ground: 'panel', x: space.l, y: 230, width: 672, height: 1130, visible: false },
  [
    { ...title('Title', ['Staff', '员工']), x: touch, y: -36, width: 672 - 2 * touch } as Part,
    roundButton('CloseButton', 'close', { x: 604, y: -44 }),
    layers({ name: 'List', x: 0, y: 64, width: 672, height: 1050 }, [
      list('List_2', { columns: 3, gap: 15, x: 24, y: 0, width: 624, height: 850 }, card),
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
        button('DispatchBtn', { color: 'jade', textId: 10845, x: 392, y: 34, width: 208 }),
      ]),
    ]),
  ],
);
