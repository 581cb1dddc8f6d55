import type { NodeSpec } from '../../../../src/engine/index.ts';
import { across } from '../../kit/dialog.ts';
import {
  button,
  type Common,
  color,
  dialog,
  edges,
  found,
  ground,
  item,
  label,
  layers,
  list,
  nothing,
  type Part,
  plate,
  pressArea,
  Show,
  samples,
  screen,
  space,
  type TextId,
} from '../../kit/index.ts';

const { width, height } = screen;
const wide = width - 2 * space.l;
const inner = wide - 2 * space.l;
/** A list keeps clear of its scroll bar. */
const cell = inner - 12;

/** A ribbon whose title stands in labels of these names. Their rims can't be told from the ribbon. */
const ribbon = (names: readonly string[], textId: TextId): Part => {
  const rim = { stroke: 4, strokeColor: color.red };
  return layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(wide) }, [
    ...names.map((name, i) =>
      label(name, { look: 'ribbon', align: 'center', height: 72, textId, ...(i < names.length - 1 && rim) }),
    ),
  ]);
};

/** A dialog over the page, which the screen darkens itself. */
const over = (
  name: string,
  titles: readonly string[],
  title: TextId,
  tall: number | undefined,
  parts: readonly Part[],
  more: readonly Part[] = [],
): Part =>
  layers({ name, width, height, visible: false }, [
    dialog({ close: 'CloseButton', ...(tall && { height: tall }), pad: [space.l, 64, space.l], gap: space.m }, [
      ...parts,
      ribbon(titles, title),
    ]),
    ...more,
  ]);

const heading = (name: string, words: string, textId: TextId): Part =>
  layers({ name, width: inner, height: 52 }, [label(words, { look: 'title', textId, align: 'center' })]);

// ---- what can be won ----

const GUEST = 176;

/** Somebody to meet. The portrait shows what lies under its mask, which the screen moves to the face. */
const guest = layers({ width: cell, height: GUEST }, [
  plate('', 'cell'),
  { type: 'Image', name: 'Head', width: 128, height: 128, x: 20, y: 24 },
  { type: 'Image', name: 'Level', width: 72, height: 40, x: 12, y: 12 },
  label('Name', { bold: true, lines: 2, fits: ['TextItem.Card.nameId'], x: 168, y: 16, width: 180 }),
  {
    ...label('Career', { look: 'text', textId: Show.trade, x: 168, y: 112, width: 96 }),
    nodes: [{ type: 'Image', name: 'Icon', width: 52, height: 52, x: 104, y: -8 }],
  },
  {
    type: 'Image',
    name: 'Char',
    width: 699,
    height: 900,
    scale: { x: 0.5, y: 0.5 },
    x: 310,
    y: -115,
    nodes: [
      {
        type: 'Shape',
        name: 'Mask',
        masks: true,
        x: 92,
        y: 235,
        drawings: [{ rect: [0, 0, 500, 340], fill: color.white }],
      },
    ],
  },
]);

const prize = layers({ width: 192, height: 252 }, [
  plate('', 'cell'),
  { type: 'Image', name: 'Bg', width: 104, height: 104, x: 44, y: 14 },
  { type: 'Image', name: 'Icon', width: 76, height: 76, x: 58, y: 28 },
  label('Number', { look: 'count', align: 'right', fits: samples.count, x: 44, y: 85, width: 104 }),
  label('Name', {
    look: 'small',
    lines: 2,
    align: 'center',
    fits: ['TextItem.ActivityLotteryLibrary.nameId'],
    x: 8,
    y: 126,
    width: 176,
  }),
  label('Pro', { bold: true, align: 'center', fits: ['99.99%'], x: 8, y: 200, width: 176 }),
  pressArea('Button_List_4'),
  found('RewardTTS', { layout: edges }),
]);

export const info = over('Info', ['Title_2', 'Title_1', 'Title'], Show.rafflePrizes, 1400, [
  heading('Bg_3', 'Label_1', Show.guestsToInvite),
  list('List_3', { width: inner, rows: 2 }, guest),
  heading('Bg_4', 'Label_2', Show.raffleWins),
  list('List_4', { width: inner, columns: 3 }, prize),
  found('Info1Button', {
    x: space.l,
    y: 64,
    width: inner,
    height: 52 + 2 * GUEST + 2 * space.m,
  }),
]);

// ---- what was won ----

const things = (name: string, press: string, fields: Common): NodeSpec =>
  list(name, { sideways: true, fit: true, gap: space.s, height: 96, ...fields }, item('Cell', { size: 96, press }));

const won = layers({ width: cell, height: 120 }, [
  {
    type: 'Image',
    name: 'Bottom',
    skin: ground.inset.skin,
    slice: ground.inset.slice,
    layout: { left: 0, right: 0, top: 0, bottom: 0 },
  },
  label('Time', { align: 'center', fits: ['2026-12-30 23:59'], x: 12, y: 41, width: 284 }),
  things('List_8', 'Button_List_8', { x: 452, y: 12, anchorX: 0.5 }),
  found('RecordTTS', { layout: edges }),
]);

export const record = over(
  'Record',
  ['Title_1', 'Title'],
  Show.yourDraws,
  1240,
  [
    layers({ name: 'Bg_3', width: inner, height: 52 }, [
      label('Label_1', { bold: true, align: 'center', textId: Show.when, x: 12, y: 6, width: 284 }),
      label('Label_2', { bold: true, align: 'center', textId: Show.rafflePrize, x: 310, y: 6, width: 284 }),
    ]),
    list('List_2', { width: inner, gap: 4 }, won),
    layers({ width: inner, height: 52 }, [
      label('Tips', { look: 'small', align: 'center', textId: Show.yourLastDraws }),
      found('ClaimTTS', { width: inner, height: 52 }),
    ]),
  ],
  [nothing('Nothing', [Show.empty])],
);

// ---- what many draws bring ----

const claim = button('Button_List_5', { color: 'jade', textId: Show.collect, width: 184, x: cell - 200, y: 34 });

const gift = layers({ width: cell, height: 156 }, [
  plate('', 'cell'),
  label('Count', { look: 'title', fontSize: 34, align: 'center', fits: ['1000/1000'], x: 8, y: 56, width: 176 }),
  things('List_6', 'Button_List_6', { x: 196, y: 30 }),
  label('Label', { bold: true, align: 'center', textId: Show.collected, x: cell - 200, y: 58, width: 184 }),
  claim,
  found('ExchangeBtn', { layout: edges }),
]);

export const exchange = over('Exchange', ['Title_1', 'Title'], Show.giftsForDrawing, undefined, [
  list('List_5', { width: inner, rows: 3 }, gift),
]);
