import {
  across,
  button,
  type Common,
  color,
  dialog,
  found,
  item,
  label,
  layers,
  list,
  meadow,
  type Part,
  pressArea,
  row,
  Show,
  samples,
  space,
  touch,
  ui,
} from '../../../kit/index.ts';
import { scores } from './info.ts';

const width = 672;
const inner = width - 2 * space.xl;
export const hidden = { layout: { centerX: 0, centerY: 0 }, visible: false } as const;

/** A dialog's title whose label the screen knows by a name of its own. */
export const ribbon = (name: string, textId: number, wide: number): Part =>
  layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(wide) }, [
    label(name, { look: 'ribbon', textId, align: 'center', height: 72 }),
  ]);

const stages = ['TextStage.RoleBreakthroughLevelCfg.epithetId'];

const TOP = space.xl + space.l;
const SCENE = 380;
const TAKES = TOP + SCENE + 72;

/** The title of a stage, with a rim. */
const titleOf = (place: Common) => [
  label('Name_1', {
    bold: true,
    lines: 2,
    align: 'center',
    stroke: 8,
    strokeColor: '#fffef2',
    fits: stages,
    ...place,
  }),
  label('Name', { bold: true, lines: 2, align: 'center', fits: stages, ...place }),
];

/** The player as they are, and the shield of the next stage, each with the highest level. */
const rise = layers({ name: 'Level', ground: 'cell', x: space.xl, y: TOP, width: inner, height: SCENE }, [
  meadow(inner, SCENE, 190),
  { type: 'Image', name: 'Player', x: 16, y: 14, width: 240, height: 356 },
  layers({ name: 'Left', ground: 'cell', x: 12, y: 268, width: 248, height: 100 }, [
    ...titleOf({ x: 12, y: 10, width: 148 }),
    label('Level', { look: 'large', align: 'center', fits: samples.level, x: 164, y: 18, width: 76 }),
  ]),
  { type: 'Image', name: 'Image', skin: ui('next'), x: 264, y: 286, width: 64, height: 64 },
  layers({ name: 'Right', x: 332, y: 20, width: 248, height: 348 }, [
    { type: 'Image', skin: 'resources/image/effect/level.png', x: -36, y: 0, width: 320, height: 240 },
    label('Level', {
      look: 'huge',
      color: color.ink,
      stroke: 0,
      align: 'center',
      fits: samples.level,
      x: 64,
      y: 56,
      width: 120,
    }),
    layers({ ground: 'selected', x: 0, y: 248, width: 248, height: 100 }, []),
    ...titleOf({ x: 12, y: 258, width: 224 }),
  ]),
]);

const breakthrough = dialog(
  { name: 'UpgradeDialog', title: Show.breakthroughTitle, close: 'CloseButton', width, height: TAKES + 416, ...hidden },
  [
    rise,
    label('Label', {
      align: 'center',
      fits: [`Text.${Show.nextTopLevel} 100`],
      x: space.xl,
      y: TAKES - 64,
      width: inner,
      height: 56,
    }),
    layers({ ground: 'inset', layout: { left: space.xl, right: space.xl, top: TAKES, bottom: 152 } }, []),
    label('Label_1', {
      look: 'title',
      textId: Show.whatItTakes,
      x: space.xl + space.l,
      y: TAKES + 12,
      width: inner - 2 * space.l,
    }),
    list(
      'List_3',
      { rows: 3, gap: space.s, fit: true, x: space.xl + space.m, y: TAKES + 68, width: inner - 2 * space.m },
      row({ ground: 'cell', height: touch, pad: [space.m, 0], gap: space.m }, [
        label('Label_1', {
          fits: [`Text.${Show.playerLevelNeeded} 0 100`, `Text.${Show.contributionNeeded} 99999 99999`],
        }),
        label('Label_2', { fits: ['100/100'], align: 'right', width: 110 }),
        { type: 'Button', name: 'Button_List_3', skin: ui('check'), width: 72, height: 72 },
      ]),
    ),
    found('Access1Button', { layout: { left: space.xl, right: space.xl, top: TAKES, bottom: 152 } }),
    button('UpgradeBtn', {
      color: 'jade',
      textId: Show.breakThrough,
      width: inner,
      layout: { left: space.xl, bottom: space.xl },
    }),
  ],
);

const score = dialog(
  { name: 'ScoreDialog', titles: ['Total score: 9999999', '总评分：9999999'], close: 'CloseButton', width, ...hidden },
  [
    row({ name: 'Score', ground: 'inset', height: 112, pad: [space.l, 0], gap: space.m }, [
      { type: 'Image', name: 'Image', skin: ui('star'), width: 64, height: 64 },
      label('Label', { look: 'large', fits: ['9999999'] }),
    ]),
    scores({ width: inner, height: 4 * 56 }),
  ],
);

/** The gift of a level, in a chest that is empty once it has been collected. */
const gift = row({ ground: 'cell', height: 136, pad: [space.m, 0], gap: space.m }, [
  layers({ width: 72, height: 72 }, [
    { type: 'Image', skin: ui('round_jade'), width: 72, height: 72 },
    label('Label_2', { bold: true, align: 'center', fits: samples.level, width: 60 }),
  ]),
  label('Level', { look: 'title', fits: [`Text.${Show.level} 100`] }),
  layers({ width: 96, height: 96 }, [
    { type: 'Image', name: 'Box_1', skin: 'resources/image/main/chest_full.png', width: 88, height: 88 },
    {
      type: 'Image',
      name: 'Box_2',
      skin: 'resources/image/main/chest_empty.png',
      width: 88,
      height: 88,
      visible: false,
    },
  ]),
  { type: 'Node', width: 120 },
  reward(),
  pressArea('Button_List_4'),
]);

/** The screen makes it a little larger when it can be collected. */
function reward(): Part {
  const part = item('Reward', { size: 100 });
  return {
    ...part,
    anchorY: 0.5,
    x: 420,
    y: 68,
    nodes: [
      ...(part.nodes ?? []),
      { type: 'Image', name: 'Frame', visible: false, width: 100, height: 100 },
      layers({ name: 'Mask', ground: 'toast', width: 100, height: 100, visible: false }, [
        label('Label', { fontSize: 24, color: '#fff7e2', align: 'center', textId: Show.collected, width: 92 }),
      ]),
    ],
  };
}

const gifts = dialog({ name: 'LevelReward', close: 'CloseButton', width, ...hidden }, [
  layers({ name: 'Bg_2', ground: 'inset', height: 7 * 136 + 6 * space.s + 2 * space.m, pad: space.m }, [
    list('List_4', { rows: 7, gap: space.s, width: inner - 2 * space.m }, gift),
  ]),
  ribbon('Label_1', Show.levelGifts, width),
]);

/** Rising to the next stage, what the score is made of, and the gifts of the levels. */
export const stageDialogs = [breakthrough, score, gifts];
