import {
  bleed,
  button,
  color,
  dim,
  eaves,
  label,
  layers,
  list,
  type Part,
  ribbonTitle,
  row,
  Show,
  screen,
  space,
  text,
  ui,
  wide,
} from '../../kit/index.ts';

/** What the games of skill have in common. */

const { width, height } = screen;
export const whole = { x: 0, y: 0, width, height } as const;
export const levels = [Show.beginner, Show.skilled, Show.master];
export const hints = [
  Show.tapInTheGreen,
  Show.aLittleQuickerNow,
  Show.onlyMastersGetThisFar,
  Show.keepTappingBestPlace,
  Show.turnMatchingCards,
  Show.popGloomyThoughts,
  Show.someTurnCheerful,
  Show.someAreStubborn,
];

export const picture = (name: string) => `resources/image/game/${name}.png`;

/**
 * The colours of the hills, there before their picture has come, and around it on every screen. `ground` is where the
 * last hill begins.
 */
export const paper = (ground: number): Part => ({
  type: 'Shape',
  name: 'Paper',
  x: wide.left,
  y: -height,
  width: wide.width,
  height: 2 * height + ground,
  mouseThrough: false,
  drawings: [
    { rect: [0, 0, wide.width, 2 * height], fill: '#27506b' },
    { rect: [0, height + ground, wide.width, height], fill: '#3c6f6b' },
  ],
});

const HILLS = 'resources/image/backdrop/page.png';

/** Hills far away. Beside a wide screen they go on; every other part is turned over, so that all edges meet. */
export const faraway = (fields: object = {}): Part => ({
  type: 'Image',
  skin: HILLS,
  ...whole,
  ...fields,
  nodes: [-3, -2, -1, 1, 2, 3].map((place) => ({
    type: 'Image',
    skin: HILLS,
    width,
    height,
    anchorX: 0.5,
    x: (place + 0.5) * width,
    scale: { x: place % 2 ? -1 : 1, y: 1 },
  })),
});

/** The cloth ends in stripes of one colour, so each length of it hides the first stripe of the next. */
const LENGTH = ((eaves.width ?? 0) * 12) / 13;

/** The cloth of a stall, also beside it on a wide screen. */
const cloth = (y: number, length: number): Part => ({
  ...eaves,
  x: 4 - bleed.x,
  y,
  height: length,
  nodes: [-3, -2, -1, 1, 2, 3].map((place) => ({ ...eaves, x: place * LENGTH, y: 0, height: length })),
});

/** It hangs over every game. */
const roof = cloth(4 - bleed.y, eaves.height ?? 0);

/** Hills behind a game. They take the touches of a player who presses anywhere. */
export const hills = (name = 'Hills'): Part =>
  layers({ name, ...whole }, [paper(height - 200), faraway({ y: -200 }), roof]);

/** The row below a game, which tells how far it has come. */
export const ROW = 1350;

/** Where a table ends, and its cloth hangs down. */
const FRONT = 1484;

/**
 * The kitchen table at the foot of a game: on it stands who plays, and lies what tells how it goes. It has a board for
 * each height at which one begins.
 */
export const table = (...tops: number[]): Part => ({
  type: 'Shape',
  name: 'Table',
  ...whole,
  drawings: [
    ...tops.flatMap((top) => [
      { rect: [wide.left, top, wide.width, height], fill: '#e3b980' } as const,
      { rect: [wide.left, top, wide.width, 24], fill: '#f0cf98' } as const,
      ...[top, top + 24].map((joint) => ({ rect: [wide.left, joint, wide.width, 5], fill: '#cf9f5e' }) as const),
    ]),
    { rect: [wide.left, FRONT, wide.width, height], fill: '#b98d5c' },
  ],
  nodes: [cloth(FRONT, 64)],
});

/** The level's name on a ribbon. */
export const levelName = (name: string, fields: object = {}): Part =>
  ribbonTitle(name, levels, { width: 420, x: 150, y: 64, ...fields });

export const hint = (name: string, fields: object = {}): Part =>
  label(name, {
    ...text.count,
    fontSize: 32,
    tag: { ...text.count.tag, edge: 20, over: 8 },
    fits: hints,
    align: 'center',
    x: space.l,
    y: 160,
    width: width - 2 * space.l,
    ...fields,
  });

interface RoundsOptions {
  size?: number;
  gap?: number;
  columns?: number;
  looks?: readonly (keyof typeof pictures)[];
}

/** How each round went; the screen shows one picture of each cell. */
export function rounds(fields: object, options: RoundsOptions = {}): Part {
  const { size = 84, gap = space.m, columns = 5, looks = ['Wait', 'Dog', 'Lose', 'Win'] } = options;
  return list(
    'ResultList',
    { sideways: true, columns, fit: true, gap, height: size, anchorX: 0.5, ...fields },
    layers(
      { width: size, height: size },
      looks.map(
        (look): Part => ({ type: 'Image', name: look, skin: picture(pictures[look]), width: size, height: size }),
      ),
    ),
  );
}

const pictures = { Wait: 'wait', Dog: 'now', Lose: 'lost', Win: 'won' } as const;

/** How far the work has come: five hearts that fill up as their masks rise. */
export const hearts = (fields: object): Part =>
  list(
    'ResultList',
    { sideways: true, columns: 5, fit: true, gap: space.m, height: 68, anchorX: 0.5, ...fields },
    layers({ width: 76, height: 68 }, [
      { type: 'Image', skin: picture('heart_empty'), x: 0, y: 0 },
      {
        type: 'Image',
        name: 'Win',
        skin: picture('heart'),
        x: 0,
        y: 0,
        nodes: [
          { type: 'Shape', name: 'Mask', visible: false, drawings: [{ rect: [0, 0, 76, 68], fill: '#ffffff' }], y: 61 },
        ],
      },
    ]),
  );

/** The marks of a kitchen timer, around the large word before a round. */
const marks = Array.from({ length: 12 }, (_, i) => {
  const turn = (i * Math.PI) / 6;
  return [97, 108].flatMap((far) => [Math.round(far * Math.sin(turn)), Math.round(far * Math.cos(turn))]);
});
const inked = { stroke: color.brown, strokeWidth: 4 } as const;

/** Lies under the countdown for as long as it counts. `veil`: dims so much above it, and down to the table's edge below. */
export const timer = (y: number, veil = 0): Part => ({
  type: 'Shape',
  name: 'Timer',
  x: width / 2,
  y,
  visible: false,
  drawings: [
    { rect: [wide.left, -veil, wide.width, veil && 2 * veil + 24], fill: '#27160733' },
    { circle: [0, 10, 116], fill: '#b9533a', ...inked },
    { circle: [0, 0, 116], fill: '#ec8f6a', ...inked },
    { lines: marks, stroke: color.cream, strokeWidth: 6 },
    { circle: [0, 0, 88], fill: color.cream, ...inked },
  ],
});

/** The large word before a round, its rim in a label of its own. It is read on whatever lies below it. */
export const countdown = (y = 720): Part[] =>
  ['Countdown', 'Countdown_1'].map((name, i) =>
    label(name, {
      look: 'huge',
      fontSize: 150,
      height: 200,
      color: color.goldLight,
      align: 'center',
      fits: ['Go!', '开始'],
      stroke: i ? 18 : 46,
      strokeColor: i ? color.outline : color.white,
      anchorX: 0.5,
      anchorY: 0.5,
      x: width / 2,
      y,
      width,
    }),
  );

const letters = (names: readonly string[], textId: number, rim: string): Part[] =>
  names.map((name, i) =>
    label(name, {
      ...text.huge,
      textId,
      fontSize: 72,
      height: 110,
      align: 'center',
      x: 0,
      y: 0,
      width: 620,
      stroke: [24, 14, 5][i] ?? 5,
      strokeColor: [color.outline, rim, color.outline][i] ?? rim,
    }),
  );

/** How much time there is left. */
export const clock = (name: string, fields: object = {}): Part =>
  row(
    { name, ground: 'panel', x: space.l, y: ROW, width: 190, height: 84, pad: [space.m, 0], gap: space.s, ...fields },
    [
      { type: 'Image', skin: ui('clock'), width: 48, height: 48 },
      label('Label', { look: 'title', fits: ['1:00', '59s', '59秒'], align: 'center' }),
    ],
  );

export interface ResultOptions {
  name: string;
  /** The labels of both headings, the lowest first. */
  won: readonly string[];
  lost: readonly string[];
  list: (fields: object) => Part;
  close: readonly [name: string, textId: number];
}

const place = { x: 50, y: 470 } as const;

/** How a game ended, and what it brought. */
export const result = ({ name, won, lost, list: how, close }: ResultOptions): Part =>
  layers({ name, ...whole, visible: false }, [
    dim(''),
    layers({ name: 'success', ...place, width: 620, height: 110 }, [
      { type: 'Image', skin: 'resources/image/effect/rays.png', width: 900, height: 900, x: -140, y: -170 },
      ...letters(won, Show.wellDone, color.gold),
    ]),
    layers(
      { name: 'faile', ...place, width: 620, height: 110, visible: false },
      letters(lost, Show.soClose, '#a9b7bd'),
    ),
    layers({ ground: 'panel', x: 50, y: 590, width: 620, height: 520 }, []),
    how({ x: width / 2, y: 636 }),
    {
      type: 'Skeleton',
      name: 'Otter',
      source: 'resources/spine/otter.skel',
      animation: 'Idle',
      x: width / 2,
      y: 958,
      scale: { x: 0.72, y: 0.72 },
      visible: false,
    },
    layers({ name: 'rewardItem', ground: 'toast', x: 90, y: 856, width: 540, height: 104 }, [
      label('Label', {
        look: 'light',
        fits: [
          'You get Speed-up ticket ×23h 59m\nDough craft points ×5  Colouring ×24',
          '获得加速券 ×23小时59分\n面艺点 ×5  调色 ×24',
        ],
        lines: 2,
        align: 'center',
        x: 16,
        y: 13,
        width: 508,
      }),
      { type: 'Image', name: 'ImageItem', width: 120, height: 120, x: 210, y: -126 },
    ]),
    button(close[0], { color: 'jade', textId: close[1], x: 160, y: 980, width: 400 }),
  ]);
