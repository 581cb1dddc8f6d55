import {
  button,
  column,
  edges,
  found,
  label,
  layers,
  list,
  type Part,
  pressArea,
  roundButton,
  row,
  Show,
  samples,
  screen,
  sheet,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { attribute } from './bountyAttribute.ts';

const { width, height, top } = screen;
const inner = width - 2 * space.l;
const ROAD = 273;
/** Where the boxes below the name begin. */
const REST = top + ROAD + 12 + 104 + space.m;

/** The road, and over it the way back, when the task is replaced, and what it is. */
const head: Part[] = [
  {
    type: 'Image',
    name: 'Image',
    skin: 'resources/image/banner/road.png',
    x: space.l,
    y: top,
    width: inner,
    height: ROAD,
  },
  roundButton('CloseButton', 'back', { x: space.l + 12, y: top + 12 }),
  layers({ name: 'Time', ground: 'trough', x: width - space.l - 196, y: top + 16, width: 180, height: 48 }, [
    label('Label', { look: 'small', fits: samples.time, align: 'center', height: 44 }),
  ]),
  layers({ name: 'Title', ground: 'cell', x: space.l, y: top + ROAD + 12, width: inner, height: 104 }, [
    label('Name', { look: 'title', fits: ['Text.BountyTaskLibrary.nameId'], x: space.m, y: 8, width: 470 }),
    list(
      'List_Star',
      { sideways: true, columns: 5, gap: 4, fit: true, x: space.m, y: 60, height: 32 },
      layers({ width: 32, height: 32 }, [{ type: 'Image', name: 'Star', skin: ui('star'), width: 32, height: 32 }]),
    ),
    { type: 'Image', skin: ui('clock'), width: 40, height: 40, x: 468, y: 32 },
    label('Time', { fits: samples.time, x: 516, y: 33, width: 144 }),
  ]),
];

/** What the task costs, and where the crew is. */
const cost: Part = layers({ name: 'State', ground: 'cell', height: 112 }, [
  { type: 'Image', name: 'Bg', width: 88, height: 88, x: 12, y: 12 },
  { type: 'Image', name: 'Icon', width: 64, height: 64, x: 24, y: 24 },
  label('Name', { fits: ['TextItem.ItemCfg.nameId'], x: 116, y: 16, width: 340 }),
  label('Number', {
    fits: ['999/5', Show.onTheRoad, Show.backHome],
    x: 116,
    y: 58,
    width: 340,
  }),
  { type: 'Image', name: 'Image', skin: ui('check'), width: 56, height: 56, x: inner - 80, y: 28, visible: false },
  button('SupBtn', { color: 'gold', textId: Show.refill, x: inner - 188, y: 12, width: 172 }),
  found('ItemStateBtn', { layout: edges }),
]);

const prize = (press: string): Part =>
  column({ width: touch, height: 106, gap: 0 }, [
    layers({ width: 72, height: 72 }, [
      { type: 'Image', name: 'Bg', width: 72, height: 72 },
      { type: 'Image', name: 'Icon', width: 52, height: 52 },
    ]),
    label('Number', { look: 'small', fits: samples.count, align: 'center' }),
    pressArea(press),
  ]);

const prizes = { sideways: true, columns: 3, gap: 0, fit: true, y: 7, height: 106 } as const;

const reward: Part = layers({ name: 'Reward', ground: 'cell', height: 120, mouseThrough: false }, [
  label('Title', { bold: true, textId: Show.reward, x: space.m, y: 41, width: 116 }),
  list('List_1', { ...prizes, x: 132 }, prize('Button_List_1')),
  list('List_2', { ...prizes, x: 132 + 3 * touch }, prize('Button_List_2')),
]);

const member = layers({ width: 120, height: 120 }, [
  { type: 'Image', name: 'Bg', skin: ui('panel_inset'), slice: [30, 30, 30, 30], width: 120, height: 120 },
  { type: 'Image', name: 'Logo', skin: 'resources/image/sign/add_worker.png', width: 72, height: 72 },
  { type: 'Image', name: 'Head', width: 104, height: 104 },
]);

/** Who goes. */
const crew: Part = layers({ ground: 'cell', height: 144 }, [
  label('', { bold: true, textId: Show.staff, x: space.m, y: 53, width: 170 }),
  list(
    'List_Card',
    { sideways: true, columns: 3, gap: space.s, fit: true, anchorX: 1, x: inner - 96, y: 12, height: 120 },
    member,
  ),
  { type: 'Image', skin: ui('next'), width: 56, height: 56, x: inner - 72, y: 44 },
  { type: 'Button', name: 'CardBtn', x: 0, y: 0, width: inner, height: 144 },
]);

const last = { x: 0, y: 0, width: inner, visible: false } as const;

/** One task. */
export const bountyDetail: Part = layers(
  { name: 'BountyDetail', x: 0, y: 0, width, height, mouseThrough: false, visible: false },
  [
    // The picture of the way hangs where other pages have their awning.
    { ...sheet, nodes: sheet.nodes?.slice(0, 1) } as Part,
    ...head,
    column({ x: space.l, y: REST, width: inner, height: height - REST - space.l, gap: space.m }, [
      cost,
      reward,
      attribute(),
      crew,
      { type: 'Node' },
      layers({ height: touch }, [
        row({ gap: space.l }, [
          button('GiveUpBtn', { textId: Show.swap, wide: true }),
          button('SetOffBtn', { color: 'jade', textId: Show.setOff, wide: true }),
        ]),
        button('SpeedUpBtn', { color: 'gold', fits: [Show.speedUp, ...samples.time], ...last }),
        button('RewardBtn', { color: 'jade', textId: Show.seeHowItWent, ...last }),
      ]),
    ]),
  ],
);
