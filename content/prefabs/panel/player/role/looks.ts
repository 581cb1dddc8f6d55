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
  plate,
  pressArea,
  roundButton,
  row,
  Show,
  samples,
  space,
  type TextId,
  touch,
  ui,
} from '../../../kit/index.ts';
import { hidden, ribbon } from './stages.ts';

const width = 672;
const inner = width - 2 * space.xl;
const cell = 124;

interface Kind {
  name: 'Skin' | 'Head' | 'Frame' | 'Bubble';
  title: number;
  names: TextId;
  words: readonly TextId[];
  /** What shows the look that is chosen. */
  picture: NodeSpec;
  /** What lies under it. */
  behind?: readonly NodeSpec[];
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

const PRICE = 254;

const prices = (name: string): NodeSpec =>
  list(
    name,
    { sideways: true, columns: 1, gap: space.s, fit: true, height: 56 },
    row({ ground: 'inset', width: PRICE, height: 56, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', name: 'Icon', width: 40, height: 40 },
      label('Label', { bold: true, fontSize: 25, fits: samples.share, align: 'center' }),
    ]),
  );

const HEIGHT = 988;
const PLATE = 168;

/** The look that is chosen, in a bright light, and what there is to know of it. */
const stage = ({ name, names, words, picture, behind = [], price }: Kind, height: number): Part => {
  const top = height - PLATE - 12;
  const middle = (part: NodeSpec): NodeSpec => {
    const { width = 0, height: high = 0 } = part;
    return { ...part, x: (inner - width) / 2, y: (top - high) / 2 };
  };
  return layers({ ground: 'inset', width: inner, height }, [
    middle({ type: 'Image', skin: 'resources/image/effect/glow.png', width: top, height: top }),
    ...behind.map(middle),
    middle(picture),
    layers({ ground: 'cell', x: 12, y: top, width: inner - 24, height: PLATE }, []),
    label('Name', { look: 'title', fontSize: 36, fits: [names], x: 28, y: top + 12, width: 286 }),
    label(name === 'Skin' ? 'Des' : 'Date', {
      fontSize: 27,
      lines: 3,
      valign: 'top',
      fits: words,
      x: 28,
      y: top + 62,
      width: inner - 56,
    }),
    { ...prices(price), x: inner - 20 - PRICE, y: top + 8 },
  ]);
};

const view = (kind: Kind): Part => {
  const { name, title, more = [] } = kind;
  // Outfits are few.
  const rows = name === 'Skin' ? 1 : 3;
  const gap = 12;
  const [ground, things] = kind.grid;
  const high = rows * cell + (rows - 1) * gap + 2 * space.m;
  const width = inner - 2 * space.m;
  const all = list(things, { columns: 4, gap, width }, look(`Button_${things}`));
  return column({ name, width: inner, height: HEIGHT, gap: space.m, visible: name === 'Skin' }, [
    stage(kind, HEIGHT - high - touch - 2 * space.m),
    layers({ name: ground, ground: 'inset', height: high, pad: space.m }, [
      { ...all, spaceX: (width - 4 * cell) / 3 } as NodeSpec,
    ]),
    button(`WearBtn_${name}`, { color: 'jade', fits: [Show.wear, Show.inUse, Show.locked, Show.buy], width: inner }),
    { ...ribbon('Label_1', title, 640), x: 64, y: -space.l - 120 - space.xl - 64 },
    ...more,
  ]);
};

const validity = [
  'TextItem.RoleHead.conditionId',
  `Text.${Show.yours} yyyy-MM-dd`,
  `Text.${Show.raisePersonToLevel} Osmanthus 100`,
];

const views = [
  view({
    name: 'Skin',
    title: Show.outfits,
    names: 'TextItem.RoleDecoration.nameId',
    words: ['TextItem.RoleDecoration.desId', 'TextItem.RoleDecoration.conditionId'],
    picture: { type: 'Image', name: 'Image', skin: 'resources/image/character/girl.png', width: 344, height: 510 },
    grid: ['Bg_3', 'List_6'],
    price: 'List_8',
    more: [roundButton('QueryBtn_3', 'help', { x: -space.l, y: -space.l - 120 - space.xl - 68 })],
  }),
  view({
    name: 'Head',
    title: Show.portraits,
    names: 'TextItem.RoleHead.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Image', width: 216, height: 216 },
    grid: ['Bg_2', 'List_7'],
    price: 'List_9',
  }),
  view({
    name: 'Frame',
    title: Show.frames,
    names: 'TextItem.RoleHeadFrame.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Bottom_2', width: 216, height: 216 },
    behind: [{ type: 'Image', name: 'Face', width: 188, height: 188 }],
    grid: ['Bg_2', 'List_10'],
    price: 'List_11',
  }),
  view({
    name: 'Bubble',
    title: Show.bubbles,
    names: 'TextItem.RoleChatBubble.nameId',
    words: validity,
    picture: { type: 'Image', name: 'Bottom_2', slice: [32, 32, 24, 24], width: 220, height: 120 },
    grid: ['Bg_2', 'List_12'],
    price: 'List_13',
  }),
];

const box = { name: 'Decoration', close: 'CloseButton', width, gap: space.l, lit: false, ...hidden } as const;

/** What the player looks like to others. */
export const looks: Part = dialog(box, [
  list(
    'List_5',
    { columns: 4, gap: space.s, fit: true, width: inner, height: 120 },
    column({ height: 120, gap: 4, pad: [0, space.s] }, [
      plate('', 'cell'),
      lit,
      { type: 'Image', name: 'Tab', skin: 'resources/image/tab/coat.png', color: color.brown, width: 56, height: 56 },
      label('Name', { look: 'tab', fits: [Show.outfits, Show.portraits, Show.frames, Show.bubbles], align: 'center' }),
      pressArea('Button_List_5'),
    ]),
  ),
  layers({ height: HEIGHT }, views),
]);
