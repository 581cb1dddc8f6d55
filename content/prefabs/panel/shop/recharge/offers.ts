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
  space,
  ui,
} from '../../../kit/index.ts';

const HEIGHT = 232;
const FOOT = 88;

/** Sums as both markets write them. */
export const prices = ['$648', '¥648', 12053, 12054];

const price = (name: string, width: number): Part =>
  layers({ width, height: FOOT }, [
    { type: 'Button', name, skin: ui('button_gold'), pressedSkin: ui('button_gold_pressed'), slice: [28, 28, 28, 28] },
    label('Price', { bold: true, align: 'center', fits: prices, x: space.m, y: 20, width: width - 2 * space.m }),
  ]);

const line = (y: number, fields: Common = {}) => ({ x: 0, y, width: 228, ...fields });

/** A pack: its picture and words, and below them its limit and its price. What is in it shows when it is tapped. */
export const pack: Part = layers({ height: HEIGHT }, [
  column({ ground: 'cell', width: 484, height: HEIGHT, pad: 12, gap: 12 }, [
    row({ gap: space.m, height: 108 }, [
      { type: 'Image', name: 'Image_2', width: 104, height: 104 },
      column({ gap: 0 }, [
        label('Number', { bold: true, fits: ['Text.RechargeGoodsCfg.gamerechargenameId'] }),
        label('Des', { look: 'small', lines: 2, fits: ['Text.RechargeGoodsCfg.rechargedesId'] }),
      ]),
    ]),
    row({ gap: space.m, height: FOOT }, [
      layers({ height: FOOT }, [
        plate('Image_1', 'jade', { layout: undefined, height: 44, ...line(0) }),
        label('Percent', { look: 'small', bold: true, align: 'center', fits: [10249], ...line(6, { height: 30 }) }),
        label('Give', {
          look: 'small',
          fits: ['Text.10254 10 10', 'Text.10255 10 10', 'Text.10256 10 10'],
          ...line(52),
        }),
      ]),
      price('RechargeGoodBuyBtn', 208),
    ]),
  ]),
  pressArea('RechargeGoodPageBtn', { layout: { left: 0, right: 0, top: 0, bottom: FOOT + 16 } }),
  found('RechargeGoodBtn', { layout: edges }),
]);

/** What the keeper and the pictures tell in the place of words. */
const hidden = { x: 0, y: 0, width: 216, visible: false } as const;

/** Gems, and how many more come with them. */
export const topUp: Part = layers({ height: 326 }, [
  column({ ground: 'cell', height: 326, pad: 12, gap: space.s }, [
    layers({ height: 112 }, [
      { type: 'Image', name: 'Bg_4', skin: 'resources/image/effect/glow.png', x: 20, y: -32, width: 176, height: 176 },
      { type: 'Image', name: 'Image_2', x: 42, y: -2, width: 128, height: 128 },
    ]),
    label('Number', { bold: true, align: 'center', fits: ['Text.RechargeCfg.gamerechargenameId'] }),
    layers({ height: 38 }, [
      { type: 'Image', name: 'Image_4', x: 44, y: 1, width: 36, height: 36 },
      label('GiveNum', { bold: true, fits: ['+7480'], x: 86, y: 0, width: 124 }),
    ]),
    price('Button_List_2', 216),
  ]),
  { type: 'Image', name: 'Image_3', ...hidden },
  label('Des', { lines: 4, fits: ['Text.76691 6480', 'Text.76692 1000 6480'], ...hidden }),
  label('Give', { fits: [100014, 100015], ...hidden }),
  plate('Image_1', 'jade', { layout: undefined, x: 140, y: 0, width: 100, height: 48 }),
  label('Percent', { look: 'small', bold: true, align: 'center', fits: ['200%'], x: 144, y: 8, width: 92 }),
]);
