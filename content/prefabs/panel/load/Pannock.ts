import {
  across,
  arrange,
  awning,
  button,
  color,
  column,
  dim,
  keys,
  label,
  layers,
  meadow,
  type Part,
  pressArea,
  ribbonTitle,
  roundButton,
  row,
  Show,
  screen,
  softKeys,
  space,
  ui,
  wide,
} from '../../kit/index.ts';
import { hills } from '../minigame/parts.ts';
import { picture, work } from './pannockPan.ts';
import { hearts, stall } from './pannockStall.ts';

const { width, height } = screen;
const whole = { x: 0, y: 0, width, height } as const;
const BOX = { x: 40, width: 640 } as const;

const fact = (name: string, textId: number, value: Part): Part =>
  row({ name, ground: 'inset', height: 88, pad: [space.l, 0], gap: space.m }, [label('Label', { textId }), value]);

/** What the day brings, before it begins. */
const start = layers({ name: 'Start', ...whole }, [
  dim(''),
  layers({ name: 'Frame', ground: 'panel', ...BOX, y: 300, height: 912 }, [
    layers({ ground: 'cell', x: space.xl, y: 64, width: 560, height: 480 }, [meadow(560, 480, 270)]),
    {
      type: 'Image',
      name: 'Player',
      skin: 'resources/image/character/boy.png',
      anchorX: 0.5,
      x: 320,
      y: 36,
      width: 324,
      height: 480,
    },
    // The counter of the stall.
    { ...awning(480, 56), x: 80, y: 448 },
    {
      type: 'Shape',
      drawings: [{ rect: [68, 430, 504, 28], radius: 10, fill: '#e9bd85', stroke: color.brown, strokeWidth: 4 }],
    },
    column({ x: space.xl, y: 560, width: 560, gap: space.m }, [
      fact(
        'Customer',
        Show.customers,
        label('Count', { look: 'title', fits: [`Text.${Show.customersToday} 4`], align: 'right', width: 120 }),
      ),
      fact('HP', Show.hearts, hearts('List', 52, { width: 284 })),
    ]),
    ribbonTitle('Day', [`Text.${Show.dayTitle} 4`, '第四天'], across(BOX.width)),
  ]),
  button('StartBtn', { color: 'jade', textId: Show.startGame, x: 130, y: 1078, width: 460 }),
  roundButton('QueryBtn', 'help', { x: 608, y: 264 }),
]);

const star = (name: string, x: number, y: number, size: number): Part =>
  layers({ name, x, y, width: size, height: size }, [
    { type: 'Image', skin: picture('star_empty'), width: size, height: size },
    {
      type: 'Image',
      name: 'Star1',
      skin: picture('star'),
      anchorX: 0.5,
      anchorY: 0.5,
      x: size / 2,
      y: size / 2,
      width: size,
      height: size,
    },
  ]);

const heading = (textId: number) => ribbonTitle('Title', [textId], { x: 110, y: 0, width: 500 });

/** Pressed anywhere it closes. */
const won = layers({ name: 'Success', x: 0, y: 480, width, height: 700 }, [
  layers({ name: 'Sheet', ground: 'panel', ...BOX, y: 36, height: 430 }, []),
  heading(Show.wellDone),
  layers({ name: 'CustomerBox', x: 80, y: 120, width: 560, height: 170 }, [
    {
      type: 'Image',
      name: 'Head',
      skin: 'resources/image/character/plum_head.png',
      x: 0,
      y: 0,
      width: 160,
      height: 160,
    },
    { type: 'Image', skin: ui('chat'), slice: [32, 32, 24, 24], x: 176, y: 20, width: 384, height: 120 },
    label('Des', { fits: [Show.thankYou], lines: 2, x: 212, y: 42, width: 324 }),
  ]),
  { type: 'Image', name: 'Money', skin: 'resources/image/item/coin.png', x: 250, y: 316, width: 96, height: 96 },
  label('Count', { look: 'large', fontSize: 64, height: 96, fits: ['999'], x: 366, y: 316, width: 200 }),
  label('Des', { look: 'light', textId: Show.tapToClose, align: 'center', x: 40, y: 500, width: 640 }),
  { type: 'Button', name: 'ConfirmBtn', x: 0, y: -480, width, height },
]);

const lost = layers({ name: 'Fail', x: 0, y: 480, width, height: 700, visible: false }, [
  layers({ ground: 'panel', ...BOX, y: 36, height: 380 }, []),
  heading(Show.soClose),
  label('Des', { textId: Show.everybodyBurnsPancakes, align: 'center', lines: 3, x: 100, y: 130, width: 520 }),
  button('AgainBtn', { color: 'jade', textId: Show.tryAgain, x: 160, y: 290, width: 400 }),
]);

const dialog = layers({ name: 'Dialog', ...whole, visible: false }, [
  dim(''),
  layers({ name: 'StarBox', x: 110, y: 230, width: 500, height: 220 }, [
    star('Star_1', 0, 60, 150),
    star('Star_2', 160, 0, 180),
    star('Star_3', 350, 60, 150),
  ]),
  won,
  lost,
]);

const lostHeart = layers({ name: 'ReduceBox', x: 42, y: 390, width: 220, height: 90, visible: false }, [
  { type: 'Image', skin: ui('heart_empty'), x: 0, y: 9, width: 72, height: 72 },
  label('Label', { look: 'huge', fontSize: 60, height: 90, fits: ['-1'], color: color.red, x: 84, y: 0, width: 130 }),
]);

const kitchen = arrange(
  layers({ ...whole }, [
    hills(),
    stall,
    work,
    pressArea('ClickButton'),
    lostHeart,
    start,
    dialog,
    {
      type: 'Shape',
      name: 'Mask',
      ...whole,
      visible: false,
      drawings: [{ rect: [wide.left, -height, wide.width, 3 * height], fill: color.cream }],
    },
  ]),
);

const side = (name: string, shown: Readonly<Record<number, number>>, turned: Readonly<Record<number, number>>) => ({
  [`Work.Main.${name}`]: { visible: keys(shown), 'scale.y': keys(turned) },
});

/** The first day: pancakes for whoever comes. The pancake is turned over while the board under it moves. */
export default {
  ...kitchen,
  type: 'Animator',
  motions: {
    Reset: {
      tracks: {
        ...side('Front', { 0: 1 }, { 0: 1 }),
        ...side('Back', { 0: 0 }, { 0: 1 }),
        'Work.Main': { x: keys({ 0: 48 }) },
      },
    },
    Flip: {
      tracks: {
        ...side('Front', { 0: 1, 249: 1, 250: 0 }, { 0: 1, 250: 0 }),
        ...side('Back', { 0: 0, 249: 0, 250: 1 }, { 250: 0, 480: 1 }),
        'Work.Main': { x: keys({ 249: 48, 250: 207 }), y: softKeys({ 0: 0, 250: -140, 480: 0 }) },
      },
    },
  },
};
