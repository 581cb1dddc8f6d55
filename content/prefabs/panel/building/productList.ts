import {
  across,
  button,
  column,
  dialog,
  label,
  layers,
  list,
  type Part,
  plateOf,
  row,
  Show,
  samples,
  space,
  ui,
} from '../../kit/index.ts';
import { current, queue, sooner } from './productLine.ts';

const width = 680;
const pad = space.l;
const CELL = 148;
const PRODUCT = CELL + 40;

/** Who waits for it: orders, a ship, a bounty. */
const wanted = list(
  'List_14',
  { sideways: true, columns: 3, fit: true, gap: 2, x: 4, y: 4, width: 124, height: 40 },
  layers({ width: 40, height: 40 }, [
    { type: 'Image', name: 'Icon', width: 36, height: 36, anchorX: 0.5, anchorY: 0.5 },
  ]),
);

/** Over what cannot be made; the sign shows on what isn't known yet. */
const barred: Part = layers({ name: 'Lock', width: CELL, height: CELL, visible: false }, [
  { ...plateOf('cell'), alpha: 0.6, mouseThrough: true, x: 6, y: 6, width: CELL - 12, height: CELL - 12 },
  { type: 'Image', name: 'Lock', skin: ui('lock'), width: 64, height: 64 },
]);

const product = layers({ height: PRODUCT }, [
  { ...plateOf('selected'), name: 'Choose', visible: false },
  column({}, [
    layers({ width: CELL, height: CELL }, [
      { ...plateOf('cell'), name: 'Bg', width: CELL - 12, height: CELL - 12 },
      { type: 'Image', name: 'Icon', width: 96, height: 96 },
      label('Number', {
        look: 'count',
        fits: ['99+99.9'],
        align: 'right',
        x: space.m,
        y: CELL - 44,
        width: CELL - 2 * space.m,
      }),
      barred,
      wanted,
    ]),
    label('Count', {
      look: 'small',
      fontSize: 24,
      align: 'center',
      fits: [`Text.${Show.owned} 999K`],
      width: CELL - 12,
    }),
  ]),
  { type: 'Button', name: 'Button_List_12' },
]);

const material = column({ width: 150, height: 142, gap: 4, align: 'start' }, [
  layers({ width: 104, height: 104 }, [
    { ...plateOf('cell'), name: 'Bg' },
    { type: 'Image', name: 'Icon', width: 76, height: 76 },
    { type: 'Button', name: 'Button_List_13' },
  ]),
  label('Number', { look: 'small', fontSize: 24, fits: samples.share }),
]);

/** Chooses what a line makes next. */
export const productList: Part = dialog(
  { name: 'ProductList', width, pad: [pad, 64, pad], gap: space.m, close: 'CloseButton', visible: false },
  [
    row({ ground: 'cell', pad: [space.m, 12], gap: space.m }, [
      column({ name: 'CurBox', width: 308, gap: 4, align: 'start' }, [
        label('State', { bold: true, fits: [Show.lineFree, Show.lineBusy, Show.noStaffYet] }),
        row({ gap: space.m }, [current('CurOrderBtn'), sooner('OpenSpeedUpBtn_1')]),
      ]),
      { type: 'Node', height: 1 },
      column({ height: 184, pack: 'end' }, [queue('List_11')]),
    ]),
    list('List_12', { columns: 4, rows: 3, gap: space.s }, product),
    column({ ground: 'inset', pad: [space.m, 12], gap: space.s }, [
      layers({ name: 'Bg_4' }, [label('Label', { look: 'title', fits: ['TextItem.ItemCfg.nameId'] })]),
      layers({ name: 'Bg_6' }, [
        label('Label', { fontSize: 27, fits: ['— 23h 59m (-23h 59m)', '— 23小时59分（-23小时59分）'] }),
      ]),
      layers({ name: 'Bg_5', height: 142 }, [
        list('List_13', { sideways: true, columns: 4, fit: true, gap: 0, height: 142 }, material),
        label('Label', { textId: Show.needsNoIngredients, align: 'center', visible: false }),
      ]),
    ]),
    button('ProductBtn', {
      color: 'jade',
      fits: [Show.nobodyCanMakeIt, Show.makeProduct, Show.locked, Show.assignSomebodyFirst],
      width: width - 2 * pad,
    }),
    layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', ...across(width) }, [
      label('Label', { look: 'ribbon', textId: Show.whatToMake, align: 'center', height: 72 }),
    ]),
  ],
);
