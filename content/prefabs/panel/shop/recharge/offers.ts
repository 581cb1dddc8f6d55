import {
  type Common,
  column,
  edges,
  found,
  label,
  layers,
  type Part,
  plate,
  pressArea,
  row,
  samples,
  space,
  ui,
} from '../../../kit/index.ts';

const HEIGHT = 232;
const WIDTH = 484;
const picture = { width: 104, height: 104 } as const;
const FOOT = 88;

/** Sums as both markets write them. */
export const prices = ['$648', '¥648', 12053, 12054];

/** An offer for money: a picture, its words, and below them what comes with it and the button with the price. */
const offer = (buy: string, words: readonly Part[], more: readonly Part[], over: readonly Part[]): Part =>
  layers({ height: HEIGHT }, [
    column({ ground: 'cell', width: WIDTH, height: HEIGHT, pad: 12, gap: 12 }, [
      row({ gap: space.m, height: 108 }, [{ type: 'Image', name: 'Image_2', ...picture }, column({ gap: 0 }, words)]),
      row({ gap: space.m, height: FOOT }, [layers({ height: FOOT }, more), price(buy)]),
    ]),
    ...over,
  ]);

const price = (name: string): Part =>
  layers({ width: 208, height: FOOT }, [
    { type: 'Button', name, skin: ui('button_gold'), pressedSkin: ui('button_gold_pressed'), slice: [28, 28, 28, 28] },
    label('Price', { bold: true, align: 'center', fits: prices, x: space.m, y: 20, width: 208 - 2 * space.m }),
  ]);

const name = (fits: readonly (string | number)[]): Part => label('Number', { bold: true, fits });
const description = (fits: readonly (string | number)[]): Part => label('Des', { look: 'small', lines: 2, fits });

const line = (y: number, fields: Common = {}) => ({ x: 0, y, width: 228, ...fields });

/** A pack: what is in it shows when it is tapped. */
export const pack: Part = offer(
  'RechargeGoodBuyBtn',
  [name(['Text.RechargeGoodsCfg.gamerechargenameId']), description(['Text.RechargeGoodsCfg.rechargedesId'])],
  [
    plate('Image_1', 'jade', { layout: undefined, height: 44, ...line(0) }),
    label('Percent', { look: 'small', bold: true, align: 'center', fits: [10249], ...line(6, { height: 30 }) }),
    label('Give', { look: 'small', fits: ['Text.10254 10 10', 'Text.10255 10 10', 'Text.10256 10 10'], ...line(52) }),
  ],
  [
    pressArea('RechargeGoodPageBtn', { layout: { left: 0, right: 0, top: 0, bottom: FOOT + 16 } }),
    found('RechargeGoodBtn', { layout: edges }),
  ],
);

/** Gems, with what comes on top of them. */
export const topUp: Part = offer(
  'Button_List_2',
  [
    row({ gap: space.s, height: 40 }, [
      { type: 'Image', name: 'Image_3', width: 40, height: 40 },
      name(['Text.RechargeCfg.gamerechargenameId']),
    ]),
    description(['Text.76691 6480', 'Text.76692 1000 6480']),
  ],
  [
    plate('Bg_4', 'inset', { layout: undefined, height: FOOT - 4, ...line(2) }),
    label('Give', { look: 'small', align: 'center', fits: [100014, 100015], ...line(8) }),
    { type: 'Image', name: 'Image_4', x: 56, y: 42, width: 36, height: 36 },
    label('GiveNum', { bold: true, fits: samples.level, x: 100, y: 41, width: 124 }),
  ],
  [
    plate('Image_1', 'jade', { layout: undefined, x: WIDTH - 100, y: 0, width: 100, height: 48 }),
    label('Percent', {
      look: 'small',
      bold: true,
      align: 'center',
      fits: ['200%'],
      x: WIDTH - 96,
      y: 8,
      width: 92,
    }),
  ],
);
