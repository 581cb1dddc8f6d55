import {
  type ButtonColor,
  button,
  captionOn,
  color,
  column,
  found,
  type LabelOptions,
  label,
  layers,
  list,
  type Part,
  plateOf,
  pressArea,
  progress,
  row,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const { width } = screen;
const inner = width - 2 * space.l;
const whole = { x: 0, y: 0, width, height: screen.height } as const;

/** For the finger of a player by ear, who finds here what is drawn below. */
export const spot = (name: string, x: number, y: number, width: number, height: number): Part =>
  found(name, { x, y, width, height });

/** How far the carousel moves from one recipe to the next, and how high its pictures are. */
const STEP = 257;
const HIGH = 280;

/** At rest those beside the middle are smaller, and reach a little under it. */
const before = { x: 187, scale: { x: 0.7, y: 0.7 } };
const behind = { x: 70, scale: { x: 0.7, y: 0.7 } };
const rest = [before, before, { x: STEP / 2 }, behind, behind];

/** So far from the corner that the recipe in the middle doesn't cover it beside itself. */
const mark = { x: 176, y: 14 } as const;

const product = { width: 216, height: 216, x: 20, y: 10 } as const;

const recipe = (index: number): Part =>
  layers({ name: `Box_${index}`, x: index * STEP, y: 0, width: STEP, height: HIGH }, [
    layers({ name: 'Box', anchorX: 0.5, anchorY: 0.5, y: HIGH / 2, width: STEP, height: HIGH, ...rest[index] }, [
      { ...plateOf('cell'), name: 'Bg_1', mouseThrough: true },
      { type: 'Image', name: 'Icon', ...product },
      // Over the grey of one that isn't known yet.
      { type: 'Image', name: 'Warmth', ...product, alpha: 0.5 },
      { type: 'Image', name: 'UnLock', skin: ui('check'), width: 48, height: 48, ...mark },
      { type: 'Image', name: 'Lock', skin: ui('lock'), width: 48, height: 48, ...mark },
      list(
        'List_Star',
        { sideways: true, fit: true, gap: 0, height: 36, anchorX: 0.5, x: STEP / 2, y: 222 },
        layers({ width: 36, height: 36 }, [{ type: 'Image', name: 'Star', skin: ui('star') }]),
      ),
    ]),
  ]);

/** The recipe in the middle is the largest thing here. */
const LARGE = 1.2;

const place = { x: (width - 626 * LARGE) / 2, y: 0, scale: { x: LARGE, y: LARGE } } as const;

const carousel = layers({ name: 'CoverBox', ...place, width: 626, height: HIGH, mouseThrough: false }, [
  layers({ name: 'Panel', width: 626, height: HIGH, clip: true }, [
    layers({ name: 'HBox', anchorX: 0.5, x: 313, y: 0, width: 5 * STEP, height: HIGH }, [0, 1, 3, 4, 2].map(recipe)),
  ]),
]);

/** What there is of something, in a colour of its own, and how much is needed. */
const share = { fontSize: 27, align: 'center' } as const;

const attribute = (index: number): Part =>
  column({ width: 120, gap: 4 }, [
    { type: 'Image', name: `Icon_${index}`, width: 64, height: 64 },
    label(`Name_${index}`, {
      look: 'small',
      lines: 2,
      align: 'center',
      fits: ['TextItem.SubAttributeCfg.nameId'],
      height: 56,
    }),
    label(`Num_${index}`, { ...share, fits: ['1200/1200'] }),
  ]);

/** All that a recipe asks for lies on one plate. */
const BOX = { x: space.m, width: inner - 2 * space.m, height: 380 } as const;

/** Where attributes, or points of lessons, stand on it, and where an attempt does. */
const asked = { ...BOX, y: 66, height: 162 } as const;
const TRY = 240;

/** What one attempt costs, and the button that makes it. */
const attempt = layers({ name: 'Box_3', ...BOX, y: 0 }, [
  label('Label', { look: 'small', textId: Show.oneTryCosts, lines: 2, x: space.l, y: TRY + 20, width: 112 }),
  list(
    'List_Need',
    { sideways: true, fit: true, gap: space.s, x: 144, y: TRY, height: 124 },
    layers({ width: 104, height: 124 }, [
      { type: 'Image', name: 'Bg', x: 8, y: 0, width: 88, height: 88 },
      { type: 'Image', name: 'Icon', x: 20, y: 12, width: 64, height: 64 },
      label('Label', { ...share, fits: ['999/999'], x: 0, y: 90, width: 104 }),
      pressArea('Button_List_Need'),
    ]),
  ),
  {
    ...button('ExeBtn', { color: 'gold', x: BOX.width - space.l - 260, y: TRY + 4, width: 260, height: 112 }),
    nodes: [
      pressArea('ExeBgBtn'),
      label('Label', { look: 'title', textId: Show.research, align: 'center', x: 12, y: 8, width: 240 }),
      label('Label_1', {
        bold: true,
        // The screen colours the number, which decides whether to press: this makes it as dark as its words.
        ground: color.brownLight,
        fits: [`Text.${Show.recipeChance} 100`],
        align: 'center',
        x: 12,
        y: 60,
        width: 240,
      }),
    ],
  } as Part,
  label('Count', {
    look: 'small',
    fits: [`Text.${Show.successesToGo} 3`],
    align: 'right',
    x: BOX.width - space.l - 300,
    y: 16,
    width: 300,
  }),
]);

/** Where it lies below the recipes. */
const NEED = 572;

const needs = layers({ name: 'Need', x: space.l, y: NEED, width: inner, height: BOX.height }, [
  layers({ ground: 'inset', ...BOX, y: 0 }, []),
  layers({ name: 'Bottom', x: BOX.x + space.l, y: 14, width: 300, height: 40 }, [
    label('Label', { bold: true, textId: Show.neededForRecipe }),
  ]),
  row({ name: 'Box_1', ...asked }, [1, 2, 3, 4, 5].map(attribute)),
  layers({ name: 'Box_2', ...asked, visible: false }, [
    label('Label', {
      bold: true,
      lines: 2,
      fits: [Show.recipeKnown, 'Sugar attribute points: 1200/1200'],
      x: space.l,
      y: 20,
      width: asked.width - 2 * space.l,
    }),
    progress('Bar', { x: space.l, y: 94, width: asked.width - 2 * space.l }),
  ]),
  attempt,
  { type: 'Image', name: 'Maker', x: inner - 300, y: 68, width: 256, height: 256, visible: false },
]);

/** Who wants the product: a sign for each, which tells more when it is pressed. */
const uses: Part = {
  type: 'HBox',
  name: 'Uses',
  y: 480,
  height: 64,
  space: space.s,
  align: 'middle',
  layout: { centerX: 0 },
  nodes: [
    label('Label', { look: 'small', textId: Show.wantedBy }),
    ...['OrderBtn', 'ShipBtn', 'BountyBtn'].map((name): Part => ({ type: 'Button', name, width: 64, height: 64 })),
  ],
};

/** Behind the recipe in the middle, its words and what it takes. */
const stand = layers({ x: space.l, y: 0, width: inner, height: 1208 }, [
  { type: 'Image', skin: 'resources/image/effect/glow.png', color: '#fff0c4', x: -24, y: 44, width: 720, height: 720 },
  layers({ ground: 'panel', x: 0, y: 530, width: inner, height: 678 }, []),
]);

/** The recipe in the middle: what it is, who wants it, what finding it out takes. */
const detail = layers({ name: 'Detail', x: 0, y: 236, width, height: 964 }, [
  carousel,
  layers({ name: 'Title', x: 60, y: 346, width: 600, height: 52 }, [
    label('Label', { look: 'large', fontSize: 44, align: 'center', fits: ['TextItem.ItemCfg.nameId'], height: 52 }),
  ]),
  label('Desc', {
    look: 'small',
    lines: 2,
    align: 'center',
    fits: ['TextItem.RecipeCfg.unlockDes'],
    x: 48,
    y: 404,
    width: 624,
  }),
  uses,
  needs,
]);

const career = layers({ name: 'Career', x: 0, y: screen.top, width, height: 192 }, [
  layers({ name: 'Bg', ground: 'title', x: 120, y: 4, width: 480, height: 80, pad: [48, 4], align: 'start' }, [
    label('Label', { look: 'ribbon', align: 'center', height: 68, fits: ['Text.RoleCareer.schoolNameId'] }),
  ]),
  button('LeftBtn', { textId: Show.otherCraftLeft, width: 176, x: space.l + 12, y: 112 }),
  button('RightBtn', { textId: Show.otherCraftRight, width: 176, x: width - space.l - 12 - 176, y: 112 }),
]);

/** A button that is higher than others, with a sign before its words. */
const way = (
  name: string,
  look: ButtonColor,
  width: number,
  sign: string,
  words: LabelOptions,
  ...more: Part[]
): Part =>
  ({
    ...button(name, { color: look, width, height: 128 }),
    nodes: [
      {
        type: 'Image',
        name: 'Sign',
        skin: `resources/image/${sign}.png`,
        ...(look === 'cream' && { color: color.brown }),
        width: 64,
        height: 64,
        x: 24,
        y: 28,
      },
      label('Label', { ...captionOn(look), lines: 2, align: 'center', x: 92, y: 21, width: width - 112, ...words }),
      ...more,
    ],
  }) as Part;

/** When the first lesson ends. */
const time = row(
  { name: 'Time', ground: 'toast', x: 62, y: -30, width: 200, height: 44, pad: [space.s, 0], visible: false },
  [label('Label', { look: 'light', fontSize: 27, align: 'center', fits: samples.time })],
);

/** A quieter way: one of several on a plate. */
const door = (name: string, sign: string, textId: number): Part => ({
  type: 'Button',
  name,
  width: 224,
  height: 136,
  nodes: [
    { type: 'Image', skin: `resources/image/tab/${sign}.png`, color: color.brown, x: 84, y: 16, width: 56, height: 56 },
    label('Label', { look: 'tab', textId, align: 'center', x: 8, y: 74, width: 208 }),
  ],
});

/** Where the craft leads: to lessons, to the next level, to the first makers and to the studio. */
const ways = layers({ name: 'Function', x: space.l, y: 1232, width: inner, height: 304 }, [
  row({ x: 0, y: 0, width: inner, gap: space.m }, [
    way('StudyBtn', 'jade', 384, 'sign/study', { fontSize: 36, fits: ['Study\nLevel 12', '学习\n12级'] }, time),
    way('OpenUpgradeBtn', 'cream', 272, 'tab/levels', { textId: Show.levelUp }),
  ]),
  row({ ground: 'cell', x: 0, y: 152, width: inner, height: 136 }, [
    door('FirstBtn', 'medal', Show.firstMakers),
    door('OpenInventBtn', 'house', Show.studio),
    door('PlayBtn', 'dial', Show.skillGames),
  ]),
]);

export const main = layers({ name: 'Main', ...whole }, [
  stand,
  career,
  layers({ name: 'Formula', x: 212, y: 154, width: 296, height: touch }, [
    layers({ name: 'Title' }, [
      label('Label', { look: 'sky', align: 'center', textId: Show.recipes, height: touch }),
      pressArea('RecipeBtn'),
    ]),
  ]),
  detail,
  ways,
  spot('info1Button', 120, screen.top, 480, touch),
  spot('info2Button', 190, 236, 340, 460),
  spot('info3Button', 0, 256, 190, 290),
  spot('info4Button', 530, 256, 190, 290),
  spot('info5Button', space.l, 236 + NEED, inner, TRY - space.s),
  spot('info99Button', space.l, 236 + NEED + TRY, inner, BOX.height - TRY),
]);
