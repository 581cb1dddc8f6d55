import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  arrange,
  color,
  ground,
  keys,
  label,
  layers,
  type Part,
  plate,
  Show,
  scaling,
  softKeys,
  space,
  ui,
} from '../../kit/index.ts';

/** The pan, and all that happens in it. */

export const picture = (name: string) => `resources/image/game/pancake/${name}.png`;

/** The upper left corner of a pancake in the pan. */
const PAN = { x: 48, y: 884 };
const ROUND = 380;
const inPan = { x: PAN.x + 60, y: PAN.y + 60, width: ROUND, height: ROUND } as const;
const PAN_MIDDLE = { x: inPan.x + ROUND / 2, y: inPan.y + ROUND / 2 } as const;

/** The other side lies so much further left on the board, which moves as far to the right. */
const MOVED = 159;

const round = (name: string, skin: string, fields: object = {}): Part => ({
  type: 'Image',
  name,
  skin: picture(skin),
  x: 0,
  y: 0,
  width: ROUND,
  height: ROUND,
  ...fields,
});

const hidden = { visible: false } as const;
const middle = { anchorX: 0.5, anchorY: 0.5, x: ROUND / 2, y: ROUND / 2 } as const;

/** Half a pancake, which folds about the edge where it is cut. */
const half = (name: string, upper: boolean): Part => ({
  type: 'Image',
  name,
  skin: picture('half'),
  width: ROUND,
  height: 196,
  anchorX: 0.5,
  anchorY: 1,
  x: ROUND / 2,
  y: ROUND / 2 + (upper ? 6 : -6),
  angle: upper ? 0 : 180,
  visible: false,
  nodes: [{ type: 'Node', name: 'Scallion', width: ROUND, height: 196, clip: true, nodes: [round('', 'onion')] }],
});

const shown = (times: Readonly<Record<number, number>>) => ({ visible: keys(times) });

const front = layers({ name: 'Front', ...inPan, ...middle, x: inPan.x - PAN.x + ROUND / 2, y: inPan.y + ROUND / 2 }, [
  round('BottomOil', 'oil', hidden),
  round('Wafer', 'wafer', hidden),
  round('Wafer_Egg', 'wafer_egg', hidden),
  round('ScallionOil', 'onion', hidden),
]);

/** Folded from both sides, then put into its paper pocket. */
const back: Part = {
  type: 'Animator',
  name: 'Back',
  width: ROUND,
  height: ROUND,
  anchorX: 0.5,
  anchorY: 0.5,
  x: inPan.x - PAN.x - MOVED + ROUND / 2,
  y: inPan.y + ROUND / 2,
  visible: false,
  motions: {
    RU_Reset: {
      tracks: {
        Wafer: shown({ 0: 1 }),
        Strip: shown({ 0: 0 }),
        Crispy: shown({ 0: 0 }),
        HalfWafer_Up: { ...shown({ 0: 0 }), 'scale.y': keys({ 0: 1 }) },
        HalfWafer_Down: { ...shown({ 0: 0 }), 'scale.y': keys({ 0: 1 }) },
        Packed: { ...shown({ 0: 0 }), ...scaling({ 0: 0.4 }) },
      },
    },
    RU_Up: {
      tracks: {
        Wafer: shown({ 0: 1, 699: 1, 700: 0 }),
        HalfWafer_Up: { ...shown({ 0: 0, 699: 0, 700: 1 }), 'scale.y': keys({ 700: 1, 1200: -0.55 }) },
        HalfWafer_Down: { ...shown({ 0: 0, 699: 0, 700: 1 }), 'scale.y': keys({ 1800: 1, 2300: -0.55 }) },
      },
    },
    RU_Pack: {
      tracks: {
        HalfWafer_Up: shown({ 0: 1, 249: 1, 250: 0 }),
        HalfWafer_Down: shown({ 0: 1, 249: 1, 250: 0 }),
        Strip: shown({ 0: 0 }),
        Crispy: shown({ 0: 0 }),
        Packed: { ...shown({ 0: 0, 199: 0, 200: 1 }), ...scaling({ 200: 0.4, 480: 1.15, 640: 1 }) },
      },
    },
  },
  nodes: [
    round('Wafer', 'back', {
      nodes: [round('Oil', 'oil'), { type: 'Node', name: 'Mask', width: ROUND, height: ROUND }],
    }),
    { type: 'Image', name: 'Strip', skin: picture('dough_stick'), ...middle, width: 300, height: 110, visible: false },
    { type: 'Image', name: 'Crispy', skin: picture('crisp'), ...middle, width: 260, height: 170, visible: false },
    half('HalfWafer_Up', true),
    half('HalfWafer_Down', false),
    { type: 'Image', name: 'Packed', skin: picture('packed'), ...middle, width: 286, height: 364, visible: false },
    { type: 'Node', name: 'Mask', width: ROUND, height: ROUND },
  ],
};

/** Turns about the middle of the pan; it begins on the left. */
const brush: Part = {
  type: 'Node',
  name: 'Brush',
  x: ROUND / 2,
  y: ROUND / 2,
  nodes: [{ type: 'Image', skin: picture('spreader'), anchorX: 0.12, anchorY: 0.5, x: 0, y: 0, angle: 185 }],
};

const oiling: Part = {
  type: 'Animator',
  name: 'ApplyOil',
  ...inPan,
  visible: false,
  motions: {
    Smear: {
      tracks: {
        Brush: {
          x: softKeys({ 0: 90, 250: 290, 500: 100, 750: 290, 1000: 190 }),
          y: keys({ 0: 60, 250: 110, 500: 170, 750: 220, 1000: 260 }),
        },
        Oil: { alpha: keys({ 0: 0, 1000: 1 }) },
      },
    },
  },
  nodes: [
    round('Oil', 'oil'),
    { type: 'Image', name: 'Brush', skin: picture('oil_brush'), anchorX: 0.5, anchorY: 0.95, x: 90, y: 60, angle: 20 },
  ],
};

const strewing: Part = {
  type: 'Animator',
  name: 'ScallionOil',
  ...inPan,
  visible: false,
  motions: {
    Oil: {
      tracks: {
        Bottle: {
          x: keys({ 0: 300, 300: 250, 600: 130 }),
          alpha: keys({ 0: 0, 100: 1, 560: 1, 660: 0 }),
        },
        Onion: { alpha: keys({ 0: 0, 600: 0, 800: 1 }), y: keys({ 600: -90, 1000: 0 }) },
      },
    },
  },
  nodes: [
    round('Onion', 'onion'),
    { type: 'Image', name: 'Bottle', skin: picture('bottle'), anchorX: 0.5, anchorY: 0, x: 300, y: 60, angle: 215 },
  ],
};

export const steps: readonly NodeSpec[] = [
  { type: 'Image', skin: picture('pan'), ...PAN },
  { type: 'Node', name: 'Main', x: PAN.x, y: 0, nodes: [front, back].map(arrange) },
  oiling,
  layers({ name: 'MakeDough', ...inPan, visible: false }, [
    { type: 'Image', name: 'Dough', skin: picture('dough'), ...middle, width: 150, height: 130 },
    round('Wafer', 'wafer'),
    brush,
  ]),
  layers({ name: 'PlaceEggs', ...inPan, visible: false }, [
    { type: 'Node', name: 'EggBox', x: 0, y: 0, width: ROUND, height: ROUND },
    round('Wafer_Egg', 'wafer_egg'),
    brush,
  ]),
  strewing,
];

const BOX = { x: space.l, y: 1400, width: 672, height: 136 } as const;

/** What to do now; while it is done, the time that is left. */
const words = layers({ name: 'TextBox', ground: 'panel', ...BOX, visible: false }, [
  {
    type: 'Image',
    name: 'FlipImage',
    skin: 'resources/image/craft/crack_eggs.png',
    x: 28,
    y: 14,
    width: 108,
    height: 108,
  },
  label('Label_1', { look: 'title', fits: [Show.tapToCrackEggs, Show.tapToFlip], x: 160, y: 18, width: 488 }),
  label('Label_4', { fits: [`Text.${Show.tapsInTime} 4 8`, Show.tapWhenGreen], x: 160, y: 72, width: 488 }),
  // The picture is gone by then.
  label('Label_2', { look: 'title', fits: [Show.timeLeft], x: space.xl, y: 42, width: 380 }),
  label('Label_3', { look: 'large', fits: ['4.0'], align: 'right', x: 430, y: 36, width: 200 }),
]);

const band = (name: string, look: 'gold' | 'filled'): Part => ({
  type: 'Image',
  name,
  skin: ground[look].skin,
  slice: ground[look].slice,
  x: 0,
  y: 4,
  width: 200,
  height: 48,
});

/** The fire runs along it: pale, baked, just right, dark. */
const grill = layers({ name: 'Grilled', x: 60, y: 1440, width: 600, height: 56, visible: false }, [
  plate('', 'trough', { layout: { left: -8, right: -8, top: 0, bottom: 0 } }),
  band('First', 'gold'),
  band('Second', 'filled'),
  {
    type: 'Image',
    name: 'Fire',
    skin: picture('fire'),
    anchorX: 0.5,
    anchorY: 0.62,
    x: 0,
    y: 28,
    width: 96,
    height: 96,
  },
]);

const ring = (name: string): Part => ({
  type: 'Image',
  name,
  skin: ui('ring'),
  anchorX: 0.5,
  anchorY: 0.5,
  x: 88,
  y: 276,
  width: 48,
  height: 48,
  // White would hardly show on the batter.
  color: color.brownLight,
});

const hand = layers(
  { name: 'Hand', x: PAN_MIDDLE.x - 88, y: PAN_MIDDLE.y - 276, width: 200, height: 420, visible: false },
  [
    ring('Circle_1'),
    ring('Circle_2'),
    { type: 'Image', name: 'Phone', skin: ui('hand'), x: 40, y: 270, width: 128, height: 128 },
  ],
);

export const work: Part = layers({ name: 'Work', x: 0, y: 0, width: 720, height: 1560 }, [
  ...steps,
  label('GrilledResult', {
    look: 'huge',
    fontSize: 64,
    height: 90,
    align: 'center',
    fits: [Show.tooFewEggs, Show.stillRaw, Show.slightlyPale, Show.perfectPancake, Show.slightlyDark, Show.burnt],
    x: 0,
    y: 1030,
    width: 2 * PAN_MIDDLE.x,
  }),
  grill,
  words,
  hand,
]);
