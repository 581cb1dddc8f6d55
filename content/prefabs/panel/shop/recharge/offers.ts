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
  Show,
  size,
  space,
  ui,
} from '../../../kit/index.ts';

const HEIGHT = 232;
const FOOT = 88;

/** Sums as both markets write them. */
export const prices = ['$648', '¥648', Show.costsNothing, Show.soldOut];

/** What is free has another colour. */
const price = (name: string, width: number): Part =>
  layers({ width, height: FOOT }, [
    { type: 'Button', name, skin: ui('button_gold'), graySkin: ui('button_off'), slice: [28, 28, 28, 28] },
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
        label('Percent', {
          look: 'sign',
          fontSize: size.small,
          align: 'center',
          fits: [Show.recommended],
          ...line(6, { height: 30 }),
        }),
        label('Give', {
          look: 'small',
          fits: [
            `Text.${Show.boughtToday} 10 10`,
            `Text.${Show.boughtThisWeek} 10 10`,
            `Text.${Show.boughtThisMonth} 10 10`,
          ],
          ...line(52),
        }),
      ]),
      price('RechargeGoodBuyBtn', 208),
    ]),
  ]),
  pressArea('RechargeGoodPageBtn', { layout: { left: 0, right: 0, top: 0, bottom: FOOT + 16 } }),
  found('RechargeGoodBtn', { layout: edges }),
]);

const TOP_UP = 332;

/** Gems, and how many more come with them. */
export const topUp: Part = layers({ height: TOP_UP }, [
  column({ ground: 'cell', height: TOP_UP, pad: [12, 8, 12] }, [
    layers({ height: 112 }, [
      { type: 'Image', name: 'Bg_4', skin: 'resources/image/effect/glow.png', x: -16, y: -44, width: 200, height: 200 },
      { type: 'Image', name: 'Image_2', x: 12, y: -17, width: 144, height: 144 },
    ]),
    row({ height: 44, gap: 4 }, [
      { type: 'Image', name: 'Image_3', width: 36, height: 36 },
      label('Number', { look: 'title', fontSize: 34, fits: [Show.gems6480] }),
    ]),
    row({ height: 34, gap: 4 }, [
      label('Give', { fontSize: size.tight, fits: [Show.firstPurchase, Show.extra], width: 112 }),
      { type: 'Image', name: 'Image_4', width: 30, height: 30 },
      label('GiveNum', { fontSize: size.small, bold: true, fits: ['7480'] }),
    ]),
    label('Des', { fontSize: size.tight, fits: [`Text.${Show.youGetGems} 1000 6480 13960`] }),
    { type: 'Node', height: 4 },
    price('Button_List_2', 216),
  ]),
  plate('Image_1', 'jade', { layout: undefined, x: 140, y: 0, width: 100, height: 48 }),
  label('Percent', { look: 'sign', fontSize: size.small, align: 'center', fits: ['200%'], x: 144, y: 8, width: 92 }),
]);
