import {
  button,
  color,
  column,
  dialog,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  plate,
  row,
  Show,
  screen,
  size,
  space,
  type TextId,
  ui,
} from '../../kit/index.ts';
import { spot } from './schoolMain.ts';

const width = 640;
const inner = width - 2 * space.xl;
const whole = { x: 0, y: 0, width: screen.width, height: screen.height } as const;

const heading = (textId: TextId): Part => row('Title', [label('Label', { bold: true, align: 'center', textId })]);

/** A value before and after. */
const change = (name: string, fields: object = {}): Part =>
  row({ name, ground: 'cell', height: 72, pad: [space.m, 0], gap: space.s, ...fields }, [
    label('Name', { textId: Show.pointLimit }),
    label('Old', { width: 90, align: 'center', fits: ['1200'] }),
    { type: 'Image', name: 'Arrow', skin: ui('next'), width: 40, height: 40 },
    label('New', { width: 90, align: 'center', bold: true, fits: ['1200'] }),
  ]);

/** Attributes that a level brings. */
const attributes = (fields: object = {}): Part =>
  list(
    'List_Attr',
    { sideways: true, fit: true, gap: space.s, height: 120, anchorX: 0.5, ...fields },
    column({ width: 160, height: 120, gap: 4 }, [
      { type: 'Image', name: 'Attr', width: 72, height: 72 },
      label('Name', { look: 'small', align: 'center', fits: ['TextItem.SubAttributeCfg.nameId'] }),
    ]),
  ) as Part;

const badge = (side: 'Left' | 'Right', index: 1 | 2): Part =>
  layers({ name: side, width: 144, height: 144 }, [
    { type: 'Image', name: `Logo_${index}`, width: 144, height: 144 },
    label(`Label_${index}`, {
      look: 'large',
      stroke: 8,
      strokeColor: color.cream,
      align: 'center',
      fits: ['12'],
      x: 42,
      y: 84,
      width: 60,
    }),
  ]);

const gains = column({ name: 'Result', ground: 'inset', height: 284, pad: space.m, gap: space.s }, [
  row('Title', [label('Label', { bold: true, align: 'center', fits: [Show.nextLevelBrings, Show.atHighestLevel] })]),
  change('Max'),
  attributes({ x: inner / 2, y: 148 }),
  found('RewardBtn', { layout: edges }),
]);

const missing = column({ name: 'Condition', gap: space.s, x: space.xl, y: 544, width: inner, height: 448 }, [
  heading(Show.whatItTakes),
  list(
    'List_5',
    { rows: 4, gap: space.s, fit: true },
    layers({ height: 88 }, [
      plate('Plate', 'cell'),
      plate('Bg', 'brown', { visible: false }),
      row({ pad: [space.m, 0], gap: space.s }, [
        label('Label_1', {
          lines: 2,
          fontSize: size.small,
          fits: [`Text.${Show.lessonPointsNeeded} Sugar 1200`, `Text.${Show.haveTradeAtLevel} 12 20 Porter`],
        }),
        label('Label_2', { width: 150, align: 'right', fits: ['1200/1200'] }),
        { type: 'Image', name: 'Button_List_2', skin: ui('check'), width: 52, height: 52 },
      ]),
    ]),
  ),
]);

const count = label('Count', { look: 'small', width: 190, align: 'right', fits: ['99.99% +99.99%'] });

/** What a failure adds to the chance, and for how long. */
const after = [
  label('Name', { look: 'small', textId: Show.afterAFailure }),
  label('Time', { look: 'small', width: 130, align: 'center', fits: [`Text.${Show.consolationTimeLeft} 29m`] }),
  count,
];

const chance = layers({ name: 'Info', x: space.xl, y: 544, width: inner, height: 448, visible: false }, [
  column({ gap: space.s }, [
    heading(Show.yourChance),
    label('Total', { look: 'huge', stroke: 0, color: color.ink, fontSize: 64, align: 'center', fits: ['100%'] }),
    column({ ground: 'cell', height: 112, pad: [space.m, space.s], gap: space.s }, [
      row({ name: 'Basis', height: 40 }, [label('Name', { look: 'small', textId: Show.fromYourCraft }), count]),
      row({ name: 'Fail', height: 40, gap: space.s }, after),
    ]),
    label('ShowLabel', { look: 'small', align: 'center', textId: Show.failureLosesPoints }),
    button('UpgradeBtn', { color: 'jade', textId: Show.levelUp, width: 400 }),
  ]),
  found('PerBtn', { layout: { left: 0, right: 0, top: 0, bottom: 130 } }),
  spot('info6Button', 80, 330, 400, 100),
]);

/** What the next level asks for and brings. */
const upgrade = layers({ name: 'Upgrade', ...whole, visible: false }, [
  dialog(
    { name: 'Bg', title: Show.craftLevel, close: 'CloseBtn', width, height: 1016, layout: { centerX: 0, centerY: 0 } },
    [
      row({ name: 'Level', gap: space.l, height: 144 }, [
        badge('Left', 1),
        { type: 'Image', name: 'Arrow', skin: ui('next'), width: 64, height: 64 },
        badge('Right', 2),
      ]),
      gains,
      missing,
      chance,
    ],
  ),
]);

const result = { x: 40, width, visible: false } as const;

/** A recipe that the level opens. */
const recipes = list(
  'List_Rec',
  { columns: 3, gap: space.s, x: 45, y: 540, width: 550, height: 276 },
  column({ height: 134 }, [
    layers({ width: 72, height: 72 }, [
      { type: 'Image', name: 'Bg', width: 72, height: 72 },
      { type: 'Image', name: 'Icon', width: 54, height: 54 },
    ]),
    label('Name', { look: 'small', lines: 2, leading: -6, align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
  ]),
);

const success = layers({ name: 'Success', ...result, y: 425, height: 822 }, [
  { type: 'Image', name: 'Light', anchorX: 0.5, anchorY: 0.5, x: width / 2, y: 0, width: 900, height: 900 },
  plate('Plate', 'panel'),
  layers({ name: 'LittleTitle', x: space.xl, y: 56, width: inner, height: 48 }, [
    label('Label', { align: 'center', textId: Show.craftHasGrown }),
  ]),
  change('Max', { x: space.xl, y: 120, width: inner }),
  attributes({ x: width / 2, y: 220 }),
  layers({ name: 'Bottom_1', ground: 'inset', x: space.l, y: 372, width: width - 2 * space.l, height: 442 }, [
    label('Label', {
      look: 'title',
      textId: Show.newRecipes,
      align: 'center',
      x: 0,
      y: 24,
      width: width - 2 * space.l,
    }),
  ]),
  recipes,
]);

const failure = layers({ name: 'Fail', ...result, y: 430, height: 678 }, [
  plate('Plate', 'panel'),
  layers({ name: 'Attr', x: space.xl, y: 72, width: inner, height: 48 }, [
    label('Label', { align: 'center', textId: Show.fewPointsLost }),
  ]),
  list(
    'List_6',
    { gap: space.s, x: space.xl, y: 132, width: inner, height: 320 },
    row({ ground: 'cell', height: 56, pad: [space.l, 0] }, [
      label('Label', { align: 'center', fits: ['Sugar Boiling: −12'] }),
    ]),
  ),
  layers({ name: 'Per', x: space.xl, y: 484, width: inner, height: 48 }, [
    label('Label', { bold: true, align: 'center', textId: Show.nextTimeIsEasier }),
  ]),
  layers({ name: 'Fail', ground: 'inset', x: space.xl, y: 540, width: inner, height: 96 }, [
    row({ pad: [space.l, 0], gap: space.s }, after),
  ]),
]);

const words = {
  look: 'large',
  fontSize: 64,
  align: 'center',
  fits: [Show.levelUpWorked, Show.levelUpFailed],
  height: 96,
} as const;

/** How it went. */
const outcome = layers({ name: 'UpgradeResult', ...whole, visible: false }, [
  success,
  failure,
  layers({ name: 'Title', x: 0, y: 345, width: screen.width, height: 96 }, [
    label('Title_2', { ...words, stroke: 20, strokeColor: color.outline }),
    label('Title_1', { ...words, stroke: 12, strokeColor: color.gold }),
    label('Title_s', { ...words, color: color.light, stroke: 4, strokeColor: color.outline }),
    label('Title_f', { ...words, color: color.light, stroke: 4, strokeColor: color.outline, visible: false }),
  ]),
  button('ConfirmBtn', { color: 'jade', textId: Show.goOn, width: 400, x: 160, y: 1265 }),
]);

export const levels = [upgrade, outcome];
