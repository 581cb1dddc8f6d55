import type { NodeSpec } from '../../../../../src/engine/index.ts';
import {
  button,
  color,
  column,
  dialog,
  label,
  layers,
  list,
  lit,
  type Part,
  pressArea,
  roundButton,
  row,
  samples,
  space,
  type TextId,
  ui,
} from '../../../kit/index.ts';
import { hidden, ribbon } from './stages.ts';

const width = 672;
const inner = width - 2 * space.xl;
const GRID = 560;
const cell = 124;

interface Kind {
  name: 'Skin' | 'Head' | 'Frame' | 'Bubble';
  title: number;
  names: TextId;
  words: readonly TextId[];
  /** What shows the look that is chosen, and what lies on that ground beside it. */
  picture: NodeSpec;
  grid: readonly [ground: string, list: string];
  price: string;
  more?: readonly Part[];
}

/** One of the looks: worn, free to wear, or still locked. */
const look = (press: string): Part =>
  layers({ ground: 'cell', width: cell, height: cell }, [
    { type: 'Image', name: 'Frame', skin: ui('cell_selected'), slice: [30, 30, 30, 30], width: cell, height: cell },
    { type: 'Image', name: 'Image', width: 96, height: 96 },
    { type: 'Image', name: 'LockImage', color: '#5a4a38', alpha: 0.45, width: 96, height: 96, visible: false },
    { type: 'Image', name: 'Lock', skin: ui('lock'), x: 78, y: 78, width: 40, height: 40 },
    { type: 'Image', name: 'Wear', skin: ui('check'), x: 78, y: 6, width: 40, height: 40 },
    pressArea(press),
  ]);

const prices = (name: string): NodeSpec =>
  list(
    name,
    { sideways: true, columns: 1, gap: space.s, fit: true, height: 56 },
    row({ ground: 'inset', width: 290, height: 56, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', name: 'Icon', width: 40, height: 40 },
      label('Label', { bold: true, fontSize: 27, fits: samples.share, align: 'center' }),
    ]),
  );

const view = ({ name, title, names, words, picture, grid: [ground, things], price, more = [] }: Kind): Part =>
  column({ name, width: inner, height: 404 + space.l + GRID, gap: space.l, visible: name === 'Skin' }, [
    row({ height: 404, gap: space.l }, [
      layers({ ground: 'inset', width: 272, height: 404 }, [picture]),
      column({ gap: space.s }, [
        label('Name', { look: 'title', fits: [names] }),
        label(name === 'Skin' ? 'Des' : 'Date', { fontSize: 27, lines: 5, valign: 'top', fits: words }),
        { type: 'Node' },
        prices(price),
        button(`WearBtn_${name}`, { color: 'jade', fits: [10124, 10125, 10126, 10532], wide: true }),
      ]),
    ]),
    layers({ name: ground, ground: 'inset', height: GRID, pad: space.m }, [
      list(things, { columns: 4, gap: 12, width: inner - 2 * space.m }, look(`Button_${things}`)),
    ]),
    { ...ribbon('Label_1', title, 640), x: 64, y: -space.l - 120 - space.xl - 64 },
    ...more,
  ]);

const validity = ['TextItem.RoleHead.conditionId', 'Text.10130 yyyy-MM-dd', 'Text.60004 Osmanthus 100'];

const views = [
  view({
    name: 'Skin',
    title: 10119,
    names: 'TextItem.RoleDecoration.nameId',
    words: ['TextItem.RoleDecoration.desId', 'TextItem.RoleDecoration.conditionId'],
    picture: { type: 'Image', name: 'Image', skin: 'resources/image/character/girl.png', width: 256, height: 380 },
    grid: ['Bg_3', 'List_6'],
    price: 'List_8',
    more: [roundButton('QueryBtn_3', 'help', { x: -space.l, y: -space.l - 120 - space.xl - 68 })],
  }),
  view({
    name: 'Head',
    title: 10127,
    names: 'TextItem.RoleHead.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Image', width: 200, height: 200 },
    grid: ['Bg_2', 'List_7'],
    price: 'List_9',
  }),
  view({
    name: 'Frame',
    title: 10128,
    names: 'TextItem.RoleHeadFrame.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Bottom_2', width: 200, height: 200 },
    grid: ['Bg_2', 'List_10'],
    price: 'List_11',
  }),
  view({
    name: 'Bubble',
    title: 10129,
    names: 'TextItem.RoleChatBubble.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Bottom_2', slice: [32, 32, 24, 24], width: 220, height: 120 },
    grid: ['Bg_2', 'List_12'],
    price: 'List_13',
  }),
];

/** What the player looks like to others. */
export const looks: Part = dialog({ name: 'Decoration', close: 'CloseButton', width, gap: space.l, ...hidden }, [
  list(
    'List_5',
    { columns: 4, gap: space.s, fit: true, width: inner, height: 120 },
    column({ height: 120, gap: 4, pad: [0, space.s] }, [
      lit,
      { type: 'Image', name: 'Tab', skin: 'resources/image/tab/coat.png', color: color.brown, width: 64, height: 64 },
      label('Name', { look: 'tab', fits: [10119, 10127, 10128, 10129], align: 'center' }),
      pressArea('Button_List_5'),
    ]),
  ),
  layers({ height: 404 + space.l + GRID }, views),
]);
