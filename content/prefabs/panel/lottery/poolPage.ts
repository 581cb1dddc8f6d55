import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  type ButtonColor,
  button,
  captionOn,
  color,
  edges,
  found,
  ground,
  inside,
  item,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  pressArea,
  Show,
  samples,
  screen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const { width } = inside;
const middle = width / 2;

/** The parts of the page, by their upper edges. */
const top = {
  tabs: 20,
  name: 176,
  time: 248,
  prize: 336,
  figures: 228,
  buttons: 848,
  counter: 964,
  tips: 986,
  costs: 1124,
  draw: 1220,
};
/** Between the edge of the counter and what lies on it. */
const PAD = space.m;
const DRAW = (width - 2 * PAD - space.m) / 2;
const PICTURE = 823;
/** The frame around the picture. */
const RIM = 8;
/** The lower edge of a plate is higher than its rim. */
const view = { width: width - 2 * RIM, height: PICTURE - 2 * RIM - 5 } as const;

const clock: NodeSpec = { type: 'Image', name: 'Logo', skin: ui('clock'), width: 28, height: 28, x: 10, y: 6 };

/** A pool: its picture, and how long it stays open. */
const tab = layers({ width: 208, height: 150 }, [
  { type: 'Image', name: 'Icon', width: 200, height: 110, x: 4, y: 0 },
  { ...plateOf('trough'), name: 'TimeBg', x: 4, y: 110, width: 200, height: 40, nodes: [clock] },
  label('Time', {
    look: 'small',
    align: 'center',
    fits: ['14d 23h left', '还剩14天23小时'],
    x: 42,
    y: 114,
    width: 156,
  }),
  pressArea('Button_List_7'),
]);

const names = ['Text.ActivityLotteryCfg.lotteryName'];
const title = { look: 'ribbon', fontSize: size.large, align: 'center', fits: names, x: 0, y: top.name, width } as const;

const about: Part = layers({ width: 208, height: touch }, [
  plate('', 'cell'),
  { type: 'Image', name: 'Logo', width: 56, height: 56, x: 14, y: 14 },
  label('Name', {
    look: 'small',
    bold: true,
    align: 'center',
    fits: [Show.prizes, Show.record, Show.gifts],
    x: 72,
    y: 26,
    width: 128,
  }),
  found('DetailBtn', { layout: edges }),
  pressArea('Button_List_1'),
]);

/** What the player has to draw with. */
const purse = (number: number, x: number): readonly NodeSpec[] => [
  { type: 'Image', name: `Icon_${number}`, width: 52, height: 52, x, y: top.costs + 10 },
  label(`Number_${number}`, { fits: samples.amount, bold: true, x: x + 68, y: top.costs + 17, width: 190 }),
];

const draw = (name: string, color: ButtonColor, textId: number, x: number): Part => {
  const { nodes: _, ...face } = button(name, { color, width: DRAW, x, y: top.draw });
  const price = label('Number', { look: 'count', fits: ['10'], align: 'right', width: 76, y: 42 });
  const icon: NodeSpec = { type: 'Image', name: 'Icon', width: 68, height: 68, x: -82, y: -20, nodes: [price] };
  const words = label('Label', { ...captionOn(color), textId, align: 'center', x: 88, y: 21, width: DRAW - 96 });
  return { ...face, nodes: [{ ...words, nodes: [icon] }] } as Part;
};

const figure = (name: string, x: number, y: number): NodeSpec => ({
  type: 'Skeleton',
  name,
  width: 1,
  height: 1,
  x,
  y,
});

const FEET = PICTURE - 40;
/** The middle of the one who stands there. */
const GUEST = 472;

/** Whom to meet: who it is, and the trade before the name. */
const guestName = (name: string): NodeSpec => ({
  ...label(name, {
    look: 'title',
    color: color.light,
    align: 'center',
    fits: ['TextItem.Card.nameId'],
    x: GUEST - 110,
    y: FEET - 26,
    width: 260,
  }),
  nodes: [{ type: 'Image', name: 'Career', width: 44, height: 44, x: -50, y: 2 }],
});

const promises = [
  'Within 50 draws for sure: 20 Invitations,\nenough to invite Captain Willow',
  '最多再抽50次，必得20个邀请函，\n够邀请炉火师傅了',
];

const detail = layers({ name: 'Detail', x: 0, y: 0, width, height: top.draw + 100 }, [
  { ...plateOf('panel'), x: 0, y: 0, width, height: PICTURE },
  {
    type: 'Image',
    name: 'Bg',
    x: RIM,
    y: RIM,
    ...view,
    nodes: [
      {
        type: 'Shape',
        ...view,
        masks: true,
        drawings: [{ rect: [0, 0, view.width, view.height], radius: 18, fill: color.white }],
      },
    ],
  },
  ...['Name', 'Name_1', 'Name_2'].map((name) => label(name, title)),
  // What comes for sure shines over the host.
  { type: 'Image', skin: 'resources/image/effect/glow.png', x: RIM, y: top.prize - 68, width: 292, height: 292 },
  { ...item('Prize', { size: 156 }), x: 76, y: top.prize },
  figure('Card', GUEST, FEET - 30),
  {
    type: 'Image',
    skin: ground.toast.skin,
    slice: ground.toast.slice,
    name: 'CardBg',
    x: 300,
    y: FEET - 38,
    width: 352,
    height: 68,
  },
  guestName('CardName'),
  guestName('CardName_1'),
  { type: 'Image', name: 'Level', x: 548, y: top.figures + 20 },
  { type: 'Button', name: 'CardBtn', x: GUEST - 160, y: top.figures, width: 320, height: PICTURE - top.figures },
  found('LotteryTTS', { x: 4, y: top.figures, width: width - 8, height: PICTURE - top.figures }),
  list('List_1', { sideways: true, fit: true, gap: 24, x: middle, y: top.buttons, anchorX: 0.5, height: touch }, about),
  { ...plateOf('panel'), x: 0, y: top.counter, width, height: top.draw + touch + space.l - top.counter },
  { ...plateOf('inset'), x: PAD, y: top.costs, width: width - 2 * PAD, height: 72 },
  ...purse(1, 40),
  ...purse(2, 376),
  label('Tips', {
    bold: true,
    align: 'center',
    fits: promises,
    lines: 3,
    x: space.l,
    y: top.tips,
    width: width - 2 * space.l,
  }),
  draw('OneBtn', 'cream', Show.drawOnce, PAD),
  draw('TenBtn', 'jade', Show.drawTenTimes, width - PAD - DRAW),
]);

/** Where the host of the raffle stands, with a drum. The draw dives into the skin of the drum. */
const host = { x: 150, y: FEET };
export const drum = { x: space.l + host.x, y: screen.top + touch + space.l + host.y - 69 };

/** The pools, and the one that the player looks at. */
export const main = layers({ name: 'Main' }, [
  detail,
  list(
    'List_7',
    { sideways: true, columns: 3, fit: true, gap: 8, x: middle, y: top.tabs, anchorX: 0.5, height: 150 },
    tab,
  ),
  { ...figure('Long', host.x, host.y), loop: false, scale: { x: 0.8, y: 0.8 } } as NodeSpec,
  label('Time', { look: 'tinted', fits: ['14d 23h left', '还剩14天23小时'], x: space.l, y: top.time, width: 320 }),
  found('Info3Button', { x: 0, y: top.costs, width, height: 72 }),
]);
