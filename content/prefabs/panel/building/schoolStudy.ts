import {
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
  samples,
  screen,
  space,
  touch,
  ui,
} from '../../kit/index.ts';
import { spot } from './schoolMain.ts';

const WIDE = screen.width - 2 * space.m;
const HIGH = 1380;
const inner = WIDE - 2 * space.l;

const small = { look: 'small', height: 36 } as const;

const sign = (name: string, x: number, y: number): Part => ({ type: 'Image', name, x, y, width: 36, height: 36 });

/** What a lesson brings and takes, and the button that starts, shortens or ends it. */
const lesson = layers({ name: 'Bottom', x: 0, y: 140, width: inner, height: touch }, [
  sign('Icon_1', 20, 4),
  label('Des_1', { ...small, fits: ['Sugar Boiling ×60 (+24)'], x: 64, y: 4, width: 312 }),
  sign('Icon_2', 20, 46),
  label('Des_2', { ...small, fits: ['Gems ×10'], x: 64, y: 46, width: 130 }),
  { ...sign('Icon_3', 210, 46), skin: ui('clock') } as Part,
  label('Time', { ...small, fits: samples.time, x: 252, y: 46, width: 124 }),
  {
    type: 'Button',
    name: 'Button_List_4',
    skin: ui('button_cream'),
    slice: plateOf('panel').slice,
    x: inner - 252,
    y: 0,
    width: 236,
    height: touch,
    nodes: [
      { type: 'Image', name: 'State', x: 14, y: 14, width: 52, height: 52 },
      label('Label', {
        look: 'small',
        bold: true,
        lines: 2,
        align: 'center',
        fits: ['100000\nStudy', '23h 59m', '学成了'],
        x: 70,
        y: 4,
        width: 152,
        height: 72,
      }),
    ],
  },
]);

const attribute = layers({ width: inner, height: 240 }, [
  plate('Plate', 'cell'),
  pressArea('Button_List_1'),
  { type: 'Image', name: 'Icon', x: 16, y: 24, width: 84, height: 84 },
  label('Name', { bold: true, fits: ['TextItem.SubAttributeCfg.nameId'], x: 116, y: 14, width: 300 }),
  label('Number', { align: 'right', fits: ['1200/1200'], x: inner - 220, y: 14, width: 200 }),
  progress('Bar', { x: 116, y: 54, width: inner - 136, height: 24 }),
  label('Des', {
    look: 'small',
    lines: 2,
    leading: -4,
    fits: ['Level-up chance +5%\nStudies bring 50% more'],
    x: 116,
    y: 78,
    width: inner - 136,
  }),
  lesson,
  plate('Lock', 'inset', { layout: { left: 116, right: 20, top: 56, bottom: 20 }, visible: false }),
  label('LockLabel', {
    look: 'small',
    lines: 3,
    align: 'center',
    fits: ['Text.60018 Sugar 3'],
    x: 128,
    y: 92,
    width: inner - 160,
    visible: false,
  }),
]);

const upgrade = { bold: true, lines: 2, align: 'center', x: 168, y: HIGH - 136, width: 352 } as const;
const next = ['Level Up\nNow level 12', '升级\n现在12级'];

/** Over the dimmed school: all attributes of the craft, each with its lesson. */
export const study = layers({ name: 'Study', x: space.m, y: 116, width: WIDE, height: HIGH, visible: false }, [
  layers({ name: 'Bg', x: 0, y: 0, width: WIDE, height: HIGH }, [
    plate('Plate', 'panel', { mouseThrough: false }),
    plate('', 'inset', { layout: { left: space.l, top: 68 }, width: 344, height: 72 }),
    { type: 'Image', name: 'Logo', x: 36, y: 78, width: 52, height: 52 },
    label('TotalVal_1', { look: 'small', fits: ['Text.10871 6000'], x: 96, y: 89, width: 260 }),
    found('TotalBtn', { x: space.l, y: 60, width: 344, height: touch }),
    plate('', 'inset', { layout: { left: 384, top: 68 }, width: 184, height: 72 }),
    { type: 'Image', skin: 'resources/image/item/coin.png', x: 396, y: 82, width: 44, height: 44 },
    label('TotalVal_2', { fits: samples.count, align: 'center', x: 446, y: 85, width: 110 }),
    found('ConsumeBtn', { x: 384, y: 60, width: 184, height: touch }),
    {
      type: 'Button',
      name: 'ButtonAddEngery',
      skin: ui('round_cream'),
      x: 576,
      y: 58,
      width: touch,
      height: touch,
      nodes: [{ type: 'Image', skin: 'resources/image/item/energy.png', x: 20, y: 14, width: 48, height: 48 }],
    },
    list('List_4', { x: space.l, y: 160, width: inner, height: HIGH - 320, gap: space.s }, attribute),
    {
      type: 'Button',
      name: 'OpenUpgradeBtn',
      skin: ui('button_gold'),
      pressedSkin: ui('button_gold_pressed'),
      slice: plateOf('panel').slice,
      x: 144,
      y: HIGH - 144,
      width: 400,
      height: 112,
    },
    {
      ...label('LabelBg', { ...upgrade, fits: next, stroke: 8, strokeColor: color.gold }),
      nodes: [{ type: 'Node', name: 'BtnBg', x: -24, y: 0, width: 400, height: 112 }],
    },
    label('Label', { ...upgrade, fits: next }),
  ]),
  ribbonTitle('Title', 10768, { x: touch, y: -36, width: WIDE - 2 * touch }),
  roundButton('CloseButton', 'close', { x: WIDE - 80, y: -40 }),
  spot('info8Button', 144, HIGH - 144, 400, 112),
]);
