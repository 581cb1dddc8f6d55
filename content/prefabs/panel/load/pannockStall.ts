import type { Drawing } from '../../../../src/engine/index.ts';
import { color, ground, label, layers, list, type Part, row, Show, screen, space, ui, wide } from '../../kit/index.ts';
import { picture } from './pannockPan.ts';

/** The stall: its roof, the customer behind the counter, and how the day goes. */

const { width, height } = screen;
const whole = { x: 0, y: 0, width, height } as const;
const COUNTER = 800;

export const hearts = (name: string, size: number, fields: object = {}): Part =>
  list(
    name,
    { sideways: true, columns: 5, fit: true, gap: 6, height: size, ...fields },
    layers({ width: size, height: size }, [
      { type: 'Image', name: 'Image', skin: ui('heart'), width: size, height: size },
    ]),
  );

/** A stripe of the roof, 80 wide, with its round end. */
function stripe(x: number): number[] {
  const end = Array.from({ length: 13 }, (_, i) => (i * Math.PI) / 12);
  const round = end.flatMap((angle) => [x + 40 + 40 * Math.cos(angle), 140 + 40 * Math.sin(angle)]);
  return [x, -height, x + 80, -height, ...round];
}

/** The roof goes on beyond the edges, for wide and long screens. */
const stripes = [color.jade, color.cream].map((fill, first): Drawing => {
  const places = Array.from({ length: wide.width / 160 }, (_, i) => wide.left + 80 * (2 * i + first));
  return { polygons: places.map(stripe), fill };
});

const customer = layers({ name: 'Role', x: 90, y: 372, width: 560, height: 470 }, [
  { type: 'Image', name: 'Image', skin: 'resources/image/character/plum.png', x: 20, y: 0, width: 405, height: 600 },
  layers({ name: 'ChatBg', x: 384, y: 84, width: 212, height: 152 }, [
    { type: 'Image', skin: ground.chat.skin, slice: ground.chat.slice, x: 0, y: 0, width: 212, height: 152 },
    { type: 'Image', name: 'Content', x: 60, y: 24, width: 104, height: 104, visible: false },
    row({ name: 'EggBox', x: 30, y: 34, width: 170, height: 84, gap: 4 }, [
      { type: 'Image', skin: 'resources/image/item/egg.png', width: 76, height: 76 },
      label('Count', { look: 'large', fits: ['×8'] }),
    ]),
  ]),
]);

/** The wood on which the pan stands. */
const counter: Part = {
  type: 'Shape',
  name: 'Counter',
  ...whole,
  drawings: [
    { rect: [wide.left, COUNTER, wide.width, height], fill: '#d9a866' },
    { rect: [wide.left, COUNTER, wide.width, 26], fill: '#f0cf98' },
    { line: [wide.left, COUNTER, wide.right, COUNTER], stroke: color.brown, strokeWidth: 6 },
    ...[1030, 1270, 1500].map((y) => ({ line: [wide.left, y, wide.right, y], stroke: '#c9924e', strokeWidth: 4 })),
  ],
};

const day = row(
  { name: 'FrameDay', ground: 'title', x: 150, y: 190, width: 420, height: 80, pad: [56, 0], align: 'start' },
  [
    label('Label', { look: 'ribbon', fits: [`Text.${Show.dayTitle} 4`, '第四天'], height: 72 }),
    label('Count', { look: 'ribbon', fits: ['4/4'], align: 'right', width: 90, height: 72 }),
  ],
);

const money = layers({ name: 'Money', x: 456, y: 300, width: 240, height: 76 }, [
  row({ name: 'Bg', ground: 'panel', x: 0, y: 0, width: 240, height: 76, pad: [space.m, 0], gap: space.s }, [
    { type: 'Image', skin: 'resources/image/item/coin.png', width: 52, height: 52 },
    label('Label', { look: 'title', fits: ['999'], align: 'center' }),
  ]),
  layers({ name: 'Add', x: 60, y: 80, width: 170, height: 60 }, [
    label('Label', { look: 'huge', fontSize: 44, height: 60, align: 'center', fits: ['+20'], color: color.gold }),
  ]),
]);

const lives = layers({ ground: 'panel', x: 24, y: 300, width: 300, height: 76 }, []);

export const stall: Part = layers({ name: 'UI', ...whole }, [
  customer,
  counter,
  { type: 'Shape', name: 'Roof', ...whole, drawings: stripes },
  { type: 'Image', name: 'OilBottle', skin: picture('bottle'), x: 606, y: 740, width: 90, height: 190 },
  list(
    'EggList',
    { sideways: true, columns: 8, fit: true, gap: 0, x: 24, y: 812, height: 64 },
    layers({ width: 60, height: 64 }, [
      { type: 'Image', name: 'Image', skin: 'resources/image/item/egg.png', width: 60, height: 60 },
    ]),
  ),
  layers({ name: 'Move', ...whole }, [day, money, lives, hearts('HPList', 48, { x: 42, y: 313 })]),
]);
