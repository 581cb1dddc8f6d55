import {
  buttons,
  color,
  found,
  label,
  layers,
  list,
  type Part,
  plate,
  plateOf,
  pressArea,
  progress,
  ribbonTitle,
  roundButton,
  Show,
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { spot } from './schoolMain.ts';

const WIDE = screen.width - 2 * space.m;
const HIGH = 1428;
const inner = WIDE - 2 * space.l;

/** The lessons lie below the teacher. */
const HEAD = { x: space.l, y: 56, width: inner, height: 180 } as const;
const TOP = HEAD.y + HEAD.height + space.m;

const small = { look: 'small', height: 36 } as const;

const sign = (name: string, x: number, y: number): Part => ({ type: 'Image', name, x, y, width: 36, height: 36 });

/** What a lesson brings and takes, and the button that starts, shortens or ends it. */
const lesson = layers({ name: 'Bottom', x: 0, y: 132, width: inner, height: touch }, [
  sign('Icon_1', 20, 4),
  label('Des_1', { ...small, fits: ['Sugar Boiling ×60 (+24)'], x: 64, y: 4, width: 292 }),
  sign('Icon_2', 20, 46),
  label('Des_2', { ...small, fits: ['Gems ×10'], x: 64, y: 46, width: 118 }),
  { ...sign('Icon_3', 188, 46), skin: ui('clock') } as Part,
  label('Time', { ...small, fits: samples.time, x: 228, y: 46, width: 130 }),
  {
    type: 'Button',
    name: 'Button_List_4',
    skin: ui('button_cream'),
    slice: plateOf('panel').slice,
    x: inner - 276,
    y: 0,
    width: 260,
    height: touch,
    nodes: [
      { type: 'Image', name: 'State', x: 14, y: 14, width: 52, height: 52 },
      label('Label', {
        bold: true,
        ground: buttons.cream,
        align: 'center',
        fits: ['30000 Study', '23h 59m', '学成了'],
        x: 70,
        y: 4,
        width: 176,
        height: 72,
      }),
    ],
  },
]);

/** Its words stand beside its picture. */
const beside = { x: 124, width: inner - 144 } as const;

const attribute = layers({ width: inner, height: 228 }, [
  plate('Plate', 'cell'),
  // One that is still locked is as calm as the ground.
  plate('Lock', 'inset', { visible: false }),
  pressArea('Button_List_1'),
  { type: 'Image', name: 'Icon', x: 20, y: 20, width: 88, height: 88 },
  label('Name', { bold: true, fits: ['TextItem.SubAttributeCfg.nameId'], x: beside.x, y: 10, width: 300 }),
  label('Number', { align: 'right', fits: ['1200/1200'], x: inner - 220, y: 10, width: 200 }),
  progress('Bar', { ...beside, y: 50, height: 24 }),
  label('Des', {
    look: 'small',
    lines: 2,
    leading: -6,
    fits: ['Level-up chance +5%\nStudies bring 50% more'],
    ...beside,
    y: 74,
  }),
  lesson,
  label('LockLabel', {
    look: 'small',
    lines: 3,
    valign: 'top',
    fits: [`Text.${Show.raiseCraftToLevel} Sugar 3`],
    ...beside,
    y: 100,
    visible: false,
  }),
]);

const upgrade = { bold: true, lines: 2, align: 'center', x: 168, y: HIGH - 136, width: 352 } as const;
const next = ['Level Up\nNow level 12', '升级\n现在12级'];

/** The teacher tells how much was learned. Below her words stands what lessons are paid with. */
const teacher: readonly Part[] = [
  layers({ ground: 'inset', ...HEAD }, []),
  {
    type: 'Node',
    clip: true,
    x: HEAD.x + 4,
    y: HEAD.y + 4,
    width: 196,
    height: HEAD.height - 8,
    nodes: [
      { type: 'Image', skin: 'resources/image/effect/glow.png', x: -24, y: -38, width: 250, height: 250 },
      { type: 'Image', skin: 'resources/image/character/bust/lin.png', x: -32, y: -54, width: 256, height: 330 },
    ],
  },
  plate('', 'chat', { layout: { left: 224, top: HEAD.y + 12 }, width: 424, height: 72 }),
  { type: 'Image', name: 'Logo', x: 248, y: HEAD.y + 22, width: 52, height: 52 },
  label('TotalVal_1', { bold: true, fits: [`Text.${Show.lessonPoints} 6000`], x: 312, y: HEAD.y + 30, width: 320 }),
  found('TotalBtn', { x: 224, y: HEAD.y + 4, width: 424, height: touch }),
  plate('', 'cell', { layout: { left: 224, top: HEAD.y + 96 }, width: 320, height: 72 }),
  { type: 'Image', skin: 'resources/image/item/coin.png', x: 240, y: HEAD.y + 108, width: 48, height: 48 },
  label('TotalVal_2', { bold: true, fits: samples.count, align: 'center', x: 296, y: HEAD.y + 113, width: 232 }),
  found('ConsumeBtn', { x: 224, y: HEAD.y + 92, width: 320, height: touch }),
  {
    type: 'Button',
    name: 'ButtonAddEngery',
    skin: ui('round_cream'),
    x: 556,
    y: HEAD.y + 88,
    width: touch,
    height: touch,
    nodes: [{ type: 'Image', skin: 'resources/image/item/energy.png', x: 20, y: 14, width: 48, height: 48 }],
  },
];

/** Over the dimmed school: all attributes of the craft, each with its lesson. */
export const study = layers({ name: 'Study', x: space.m, y: 116, width: WIDE, height: HIGH, visible: false }, [
  layers({ name: 'Bg', x: 0, y: 0, width: WIDE, height: HIGH }, [
    plate('Plate', 'panel', { mouseThrough: false }),
    ...teacher,
    list('List_4', { x: space.l, y: TOP, width: inner, height: HIGH - 160 - TOP, gap: space.s }, attribute),
    {
      type: 'Button',
      name: 'OpenUpgradeBtn',
      skin: ui('button_jade'),
      pressedSkin: ui('button_jade_pressed'),
      slice: plateOf('panel').slice,
      x: 144,
      y: HIGH - 144,
      width: 400,
      height: 112,
    },
    {
      ...label('LabelBg', { ...upgrade, fits: next, stroke: 8, strokeColor: color.green }),
      nodes: [{ type: 'Node', name: 'BtnBg', x: -24, y: 0, width: 400, height: 112 }],
    },
    label('Label', { ...upgrade, look: 'call', fits: next }),
  ]),
  ribbonTitle('Title', Show.lessons, { x: touch, y: -36, width: WIDE - 2 * touch }),
  roundButton('CloseButton', 'close', { x: WIDE - 80, y: -40 }),
  spot('info8Button', 144, HIGH - 144, 400, 112),
]);
