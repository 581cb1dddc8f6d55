import {
  found,
  inside,
  label,
  layers,
  list,
  type Part,
  panel,
  pressArea,
  progress,
  row,
  Show,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { step } from './steps.ts';

const { width } = inside;
/** The way up, with a star at each step. */
const BAR = 56;
const STAR = 48;
/** Seven steps. */
const HEIGHT = 7 * 136 + 6 * space.m;
const PEOPLE = 296;
const whole = { x: 0, y: 0, width: touch, height: touch, layout: undefined } as const;

/** Greater goals bring more. */
const heap = [-1, 1].map(
  (side): Part => ({
    type: 'Image',
    name: side < 0 ? 'Left' : 'Right',
    anchorX: 0.5,
    anchorY: 0.5,
    x: 50 + 8 * side,
    y: 40,
    angle: 20 * side,
    width: 64,
    height: 64,
  }),
);

const star = (name: string, sign: string): Part => ({
  type: 'Image',
  name,
  skin: ui(sign),
  x: 0,
  y: 44,
  width: STAR,
  height: STAR,
});

const goal = step(['99999'], {
  rewards: 1,
  left: BAR,
  beside: [star('', 'star_empty'), star('Reached', 'star')],
  behind: heap,
});

const townsperson = (name: string, place: number): Part => ({
  type: 'Image',
  skin: `resources/image/character/bust/${name}.png`,
  x: 157 * place,
  y: 0,
  width: 200,
  height: 257,
});

/** What all players of a server reach together, from the bottom up. */
export default panel({ title: Show.townRewards, help: true }, [
  layers({ height: PEOPLE }, [
    ...['bamboo', 'plum', 'chestnut', 'sesame'].map(townsperson),
    row(
      { name: 'Bottom_3', ground: 'inset', x: 0, y: PEOPLE - touch, width, height: touch, pad: [touch + space.l, 0] },
      [label('Total', { look: 'title', align: 'center', fits: [`Text.${Show.townHas} 9999999`] })],
    ),
    layers({ x: space.m, y: PEOPLE - touch, width: touch, height: touch }, [
      { type: 'Image', skin: 'resources/image/item/gift.png', width: touch, height: touch },
      pressArea('ServerVipBtn', whole),
      found('RewardBtn', whole),
    ]),
  ]),
  {
    type: 'ScrollPanel',
    name: 'Panel',
    // Its scroll bar runs beside the steps.
    x: 0,
    y: PEOPLE + space.m,
    width: width + 12,
    height: HEIGHT,
    nodes: [
      {
        type: 'Node',
        name: 'Way',
        width: BAR,
        // It lies on its side, and is turned up.
        nodes: [progress('ProgressBar', { anchorX: 0, anchorY: 0.5, angle: -90, x: STAR / 2 })],
      },
      list('List_2', { rows: 100, gap: space.m, fit: true, x: 0, y: 0, width }, goal),
    ],
  },
]);
