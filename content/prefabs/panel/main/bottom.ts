import {
  column,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  Show,
  screen,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';
import cursor from '../../ui/rookie/Cursor.ts';
import { bar, edge, task } from './places.ts';

const wide = screen.width - 2 * edge;

/** A picture with its name, on a plate. */
const entry = (name: string, names: readonly TextId[], width: number, height: number): Part =>
  layers({ width, height }, [
    column({ gap: 4, align: 'center', pack: 'center' }, [
      { type: 'Image', name: 'Image', width: 76, height: 76 },
      label('Name', { look: 'small', bold: true, fits: names, align: 'center', width }),
    ]),
    pressArea(`Button_${name}`),
  ]);

const places = [Show.staff, Show.friends, Show.backpack, Show.activities, Show.more];
const further = [
  Show.mail,
  Show.warehouse,
  Show.workshop,
  Show.album,
  Show.shop,
  Show.honours,
  Show.ranks,
  Show.settings,
  Show.giftCode,
  Show.inviteFriends,
  Show.contactUs,
];

/** Where the player goes most. The plate reaches beyond the lower edge of long phones. */
const main: Part = {
  ...plateOf('panel'),
  name: 'Bg',
  x: -4,
  y: task + space.m,
  width: screen.width + 8,
  height: bar + 80,
  nodes: [list('List_1', { columns: 5, gap: 0, fit: true, x: 14, y: 14 }, entry('List_1', places, 140, 124))],
};

/** What is to be done now. The chest opens when it is done. */
const goal = layers({ name: 'TaskBox', x: edge, y: 0, width: wide, height: task }, [
  { ...plateOf('panel'), x: 28, y: 8, width: wide - 28, height: task - 8 },
  { type: 'Image', name: 'Image', skin: 'resources/image/main/chest.png', x: 5, y: -12, width: 112, height: 112 },
  label('Label', {
    fits: [
      `Text.${Show.collectFinished} 20`,
      `Text.${Show.getFromHouse} 1 20 Snack_Kitchen Pancake`,
      Show.allTasksDone,
    ],
    lines: 2,
    bold: true,
    x: 132,
    y: 18,
    width: wide - 132 - 88,
    height: 76,
  }),
  // The arrow that leads back elsewhere, turned round.
  { type: 'Image', skin: ui('back'), anchorX: 0.5, scale: { x: -1, y: 1 }, x: wide - 48, y: 24, width: 64, height: 64 },
  pressArea('TaskBtn'),
  // From the left, so that it covers neither the arrow nor what stands below.
  {
    ...cursor,
    name: 'Cursor_Hand',
    anchorX: 0.5,
    anchorY: 0.5,
    angle: 90,
    x: wide - 74,
    y: 38,
    visible: false,
  } as Part,
]);

const [columns, shown] = [4, 3];

/** Everything else. The screen makes the box as high as its rows. */
const box: Part = {
  ...plateOf('panel'),
  name: 'ButtonBox',
  visible: false,
  anchorY: 1,
  x: edge,
  y: task + space.s,
  width: wide,
  height: shown * 132 + (shown - 1) * space.s + 84,
  nodes: [
    {
      ...list(
        'List_2',
        { columns, gap: space.s, fit: true, x: 20, y: 42 },
        entry('List_2', further, (wide - 40 - (columns - 1) * space.s) / columns, 132),
      ),
      repeatY: shown,
    } as Part,
  ],
};

export const bottom = layers(
  { name: 'BottomUI', anchorY: 1, x: 0, y: screen.height, width: screen.width, height: task + space.m + bar },
  [main, goal, box],
);
