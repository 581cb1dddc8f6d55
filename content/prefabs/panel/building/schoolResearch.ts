import {
  button,
  color,
  column,
  dim,
  goOn,
  keys,
  type LabelOptions,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  progress,
  row,
  Show,
  samples,
  scaling,
  screen,
  space,
} from '../../kit/index.ts';

const { width, height } = screen;
const whole = { x: 0, y: 0, width, height } as const;
const centred = { anchorX: 0.5, anchorY: 0.5 } as const;
const craft = (name: string) => `resources/image/craft/${name}.png`;

/** Large words with a golden rim, from the back to the front. */
const letters = (names: readonly [string, string, string], y: number, words: LabelOptions): Part[] => {
  const look = {
    look: 'large',
    fontSize: 60,
    align: 'center',
    ...words,
    x: 48,
    y,
    width: width - 96,
    height: 92,
  } as const;
  return [
    label(names[0], { ...look, stroke: 20, strokeColor: color.outline }),
    label(names[1], { ...look, stroke: 12, strokeColor: color.gold }),
    label(names[2], { ...look, color: color.light, stroke: 4, strokeColor: color.outline }),
  ];
};

const hint = (name: string, y: number): Part => goOn(name, Show.tapToClose, { x: 110, y });

/** An attempt that found nothing, and what came back of it. */
const result = layers({ name: 'Result', ...whole, visible: false }, [
  ...letters(['Title_2', 'Title_1', 'Title_f'], 472, { textId: Show.nearly }),
  layers({ name: 'Bottom', ground: 'panel', x: 40, y: 580, width: 640, height: 300 }, [
    list(
      'List_Rew',
      { sideways: true, columns: 3, fit: true, gap: space.s, height: 200, anchorX: 0.5, x: 320, y: 76 },
      column({ width: 184, height: 184, gap: space.s }, [
        { type: 'Image', name: 'Icon', width: 104, height: 104 },
        label('Label', { look: 'small', lines: 2, align: 'center', fits: ['TextItem.CurrencyCfg.nameId'] }),
      ]),
    ),
  ]),
  label('Tips', { bold: true, align: 'center', textId: Show.cameBack, x: 80, y: 608, width: 560 }),
  hint('', 920),
  pressArea('CloseBtn'),
]);

const stamping = { '': { ...scaling({ 0: 3, 200: 0.9, 300: 1 }), alpha: keys({ 0: 0, 200: 1 }) } };

/** The player makes the thing by hand. */
const game = (craftName: 'NH' | 'NR', tip: number, picture: Part, size: number, hand: { x: number; y: number }): Part =>
  layers({ name: `SmallGame_${craftName}`, ...whole, visible: false }, [
    layers({ ground: 'panel', x: 40, y: 200, width: 640, height: 1080 }, []),
    layers({ ground: 'title', x: 60, y: 164, width: 600, height: 80, pad: [48, 4], align: 'start' }, [
      label('Tips', { look: 'sign', align: 'center', height: 68, textId: tip }),
    ]),
    layers({ ground: 'inset', x: 80, y: 290, width: 560, height: 680 }, []),
    picture,
    { type: 'Image', name: 'Work', ...centred, x: 360, y: 630, width: size, height: size },
    progress('Progress', { x: 120, y: 1190, width: 480 }),
    // It also cheers before the game, so it comes with the panel.
    {
      type: 'Skeleton',
      name: 'Spine',
      source: 'resources/spine/otter.skel',
      animation: 'Idle',
      anchorX: 0.5,
      anchorY: 1,
      x: 168,
      y: 1153,
      width: 200,
      height: 240,
    },
    { type: 'Image', name: `Hand${craftName}`, skin: craft('hand'), width: 112, height: 112, ...hand },
    {
      type: 'Animator',
      name: `FunSeal${craftName}`,
      ...centred,
      x: 540,
      y: 400,
      width: 110,
      height: 110,
      visible: false,
      motions: { [craftName === 'NH' ? 'SealGain_V' : 'SealGain_H']: { tracks: stamping } },
      nodes: [{ type: 'Image', name: 'Image', skin: craft('seal_fun'), width: 110, height: 110 }],
    },
    layers({ name: 'Role', x: 0, y: 1000, width, height: 92, visible: false }, [
      label('Title_Bg', {
        look: 'large',
        align: 'center',
        stroke: 14,
        strokeColor: color.gold,
        textId: Show.somethingSpecial,
      }),
      label('Title', {
        look: 'large',
        align: 'center',
        stroke: 4,
        strokeColor: color.cream,
        textId: Show.somethingSpecial,
      }),
    ]),
  ]);

const games = [
  game(
    'NH',
    Show.rubSugar,
    { type: 'Image', name: 'Picture', ...centred, x: 360, y: 630, width: 500, height: 500 },
    400,
    {
      x: 330,
      y: 640,
    },
  ),
  game(
    'NR',
    Show.tapTheDough,
    { type: 'Image', name: 'Picture', ...centred, x: 360, y: 630, scale: { x: 2, y: 2 } },
    320,
    {
      x: 330,
      y: 630,
    },
  ),
];

const popping = { '': scaling({ 0: 0.2, 250: 1.1, 350: 1 }) };

/** The new thing in all its glory. */
const made = layers({ name: 'OtherBox', x: 0, y: 215, width, height: 900 }, [
  { type: 'Image', name: 'Image_2', ...centred, x: 360, y: 405, width: 900, height: 900 },
  { type: 'Node', name: 'StarBox', x: 0, y: 0, width, height: 900 },
  {
    type: 'Animator',
    name: 'FirstGain',
    ...centred,
    x: 360,
    y: 405,
    width: 480,
    height: 480,
    motions: { FirstGain_V: { tracks: popping }, FirstGain_H: { tracks: popping } },
    nodes: [plate('Plate', 'cell')],
  },
  {
    type: 'Image',
    name: 'Picture',
    x: 160,
    y: 205,
    width: 400,
    height: 400,
    nodes: [{ type: 'Image', name: 'Seal', skin: craft('seal'), x: -60, y: 350, width: 90, height: 90 }],
  },
  { type: 'Image', name: 'Logo', ...centred, x: 629, y: 226, width: 110, height: 110 },
  ...letters(['Title_2', 'Title_1', 'Title'], 66, { fits: ['TextItem.ItemCfg.nameId'] }),
  layers({ name: 'DesBottom', ground: 'panel', x: 60, y: 690, width: 600, height: 128, pad: [space.l, 0] }, [
    label('Des', { lines: 2, align: 'center', fits: ['TextItem.RecipeCfg.unlockDes'] }),
  ]),
  // A hard recipe takes more than one success.
  row({ name: 'Again', ground: 'toast', x: 110, y: 834, width: 500, height: 64, pad: [space.l, 0], visible: false }, [
    label('Label', { look: 'light', fits: [Show.successesToGo], align: 'center' }),
  ]),
]);

/** For whoever makes something before all others. */
const reward = layers({ name: 'First', x: 60, y: 880, width: 600, height: 340, visible: false }, [
  plate('Plate', 'panel'),
  layers({ name: 'Bg', ground: 'title', x: -20, y: -36, width: 640, height: 80, pad: [48, 4], align: 'start' }, [
    label('Label', { look: 'sign', align: 'center', height: 68, textId: Show.youAreTheFirst }),
  ]),
  layers({ name: 'Icon', x: 232, y: 68, width: 136, height: 136 }, [
    { type: 'Image', name: 'Bg', width: 136, height: 136 },
    { type: 'Image', name: 'Icon', width: 98, height: 98 },
    label('Number', { look: 'count', align: 'right', fits: samples.count, x: 8, y: 100, width: 120 }),
  ]),
  label('Name', { bold: true, align: 'center', fits: ['TextItem.ItemCfg.nameId'], x: 40, y: 216, width: 520 }),
  label('Mail', { look: 'small', align: 'center', textId: Show.yourGiftComesNext, x: 40, y: 266, width: 520 }),
]);

const picture = layers({ name: 'Picture', ...whole, visible: false }, [
  made,
  reward,
  hint('Tips', 1392),
  pressArea('CloseBtn'),
  button('ShareBtn', { textId: Show.share, x: 230, y: 1280, visible: false }),
]);

/** Who wants a thing: the meaning of one of the signs below its name. */
const meaning = layers({ name: 'Dialog', ...whole, visible: false }, [
  dim('Shade'),
  row({ ground: 'panel', x: 80, y: 640, width: 560, height: 204, pad: space.xl, gap: space.l }, [
    { type: 'Image', name: 'Icon', width: 88, height: 88 },
    column({ gap: space.s }, [
      label('Name', { look: 'title', fits: [Show.orders, Show.ships, Show.bounties] }),
      label('Desc', {
        look: 'small',
        lines: 2,
        valign: 'top',
        fits: [Show.ordersWantThis, Show.shipsTakeThis, Show.bountiesAskForThis],
      }),
    ]),
  ]),
  hint('', 880),
  pressArea('CloseDialogBtn'),
]);

const figure: Part = {
  type: 'Skeleton',
  name: 'Monkey',
  anchorX: 0.5,
  anchorY: 1,
  x: width / 2,
  y: 1000,
  width: 300,
  height: 300,
  visible: false,
};
const flash: Part = { type: 'Image', name: 'Light', ...centred, x: 360, y: 780, visible: false };

export const research = [result, ...games, picture, figure, flash, meaning];
