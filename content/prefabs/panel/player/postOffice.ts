import type { Drawing, NodeSpec } from '../../../../src/engine/index.ts';
import { awning, bleed, color, inside, label, layers, type Part, Show, screen, space, touch } from '../../kit/index.ts';

const { width } = inside;

/** The height of a shelf, and of the board below it. */
export const SHELF = 144;
export const BOARD = space.s;
const PLACE = (width - BOARD) / 4 - BOARD;

/** What lies in the places of each shelf: a letter, a pile of them, a parcel with a red or a green ribbon, or nothing. */
const shelves = ['l  g', 'r pl', ' lg ', 'p  r', ' rl ', 'g  p'];

/** The lower left corners of the places with one of these things. */
const placesOf = (things: string) =>
  shelves.flatMap((shelf, row) =>
    [...shelf].flatMap((thing, column) =>
      things.includes(thing) ? [[BOARD + column * (PLACE + BOARD), row * (SHELF + BOARD) + SHELF] as const] : [],
    ),
  );

const inEach = (things: string, x: number, up: number, wide: number, high: number) =>
  placesOf(things).map(([left, foot]) => {
    const [x1, y1, x2, y2] = [left + x, foot - up, left + x + wide, foot - up + high];
    return [x1, y1, x2, y1, x2, y2, x1, y2, x1, y1];
  });

/** Quieter than letters that can be opened. */
const paper = '#f9ebc8';
const edge = { stroke: '#c49b64', strokeWidth: 4 } as const;

const parcels = (thing: string, ribbon: string): readonly Drawing[] => [
  { polygons: inEach(thing, 30, 90, 98, 88), fill: '#e0b97f', ...edge },
  { polygons: [...inEach(thing, 70, 90, 18, 88), ...inEach(thing, 30, 56, 98, 16)], fill: ribbon },
  { polygons: [...inEach(thing, 56, 104, 20, 16), ...inEach(thing, 82, 104, 20, 16)], fill: ribbon },
];

const wall: readonly Drawing[] = [
  { rect: [0, -BOARD, width, shelves.length * (SHELF + BOARD)], radius: 16, fill: '#f9e6bb', ...edge },
  { polygons: inEach(' lprg', 0, SHELF, PLACE, SHELF), fill: '#ecd0a0' },
  { polygons: inEach(' lprg', 0, SHELF, PLACE, 14), fill: '#dfbd88' },
  { polygons: inEach('l', 28, 76, 104, 74), fill: paper, ...edge },
  { lines: placesOf('l').map(([x, y]) => [x + 28, y - 76, x + 80, y - 34, x + 132, y - 76]), ...edge },
  { polygons: inEach('l', 70, 46, 20, 20), fill: '#d99a78' },
  ...['#dda585', paper, '#b4bd92', paper, '#e6bf78'].map((fill, i) => ({
    polygons: inEach('p', [28, 36, 26, 40, 32][i] as number, 16 + 14 * i, 92, 14),
    fill,
    ...edge,
  })),
  ...parcels('r', '#d99a78'),
  ...parcels('g', '#9db88c'),
];

/** The shelves of the post office, for a list of letters to lie on. */
export const postShelves: NodeSpec = { type: 'Shape', x: 0, y: 0, width, height: 0, drawings: wall };

const HIGH = 404;
const ROOF = -24;
const TABLE = HIGH - 32;
/** Within the rim of the page, and below the buttons down to its foot. */
const edges = [4 - bleed.x - inside.x, screen.width + 2 * bleed.x - 8] as const;
const DEEP = HIGH - TABLE + space.m + touch + space.l + bleed.y - 4;

/** The postmaster tells how many letters there are. The table before him reaches down to the foot of the page. */
export const postmaster: Part = layers({ width, height: HIGH }, [
  {
    type: 'Node',
    name: 'Postmaster',
    clip: true,
    x: 0,
    y: ROOF,
    width,
    height: TABLE - ROOF,
    nodes: [
      { type: 'Shape', width, height: HIGH, drawings: [{ rect: [2, 0, width - 4, HIGH], fill: '#fbe3b4', ...edge }] },
      { type: 'Image', skin: 'resources/image/effect/glow.png', x: -136, y: -130, width: 680, height: 680 },
      { type: 'Image', skin: 'resources/image/character/yu.png', x: -16, y: -20, width: 420, height: 540 },
    ],
  },
  { ...awning(width), y: ROOF },
  {
    type: 'Shape',
    x: 0,
    y: 0,
    width,
    height: HIGH,
    drawings: [
      { rect: [edges[0], TABLE, edges[1], DEEP], fill: '#b98650' },
      { rect: [edges[0], TABLE, edges[1], 24], fill: '#d9b27a', stroke: color.brown, strokeWidth: 4 },
    ],
  },
  layers({ ground: 'chat', x: 364, y: 104, width: 292, height: 96 }, [
    label('Count', {
      bold: true,
      align: 'center',
      fits: [`Text.${Show.unreadCount} 99 99`],
      x: 24,
      y: 0,
      width: 252,
      height: 96,
    }),
  ]),
]);
