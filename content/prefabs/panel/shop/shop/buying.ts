import { button, column, item, label, layers, list, pressArea, row, Show, space, ui } from '../../../kit/index.ts';
import { overlay } from '../../../kit/overlay.ts';
import { priceButton } from '../../../kit/priceButton.ts';

const width = 672;
const inner = width - 2 * space.xl;
const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];
const words = ['TextItem.ItemCfg.desId', 'TextItem.CurrencyCfg.desId'];

const buy = priceButton('BuyBtn', { textId: Show.buy, width: inner });

/** One thing, and what it costs. */
export const buyView = overlay('Buy', { titles: names, close: 'CloseButton', width }, [
  row({ height: 176, gap: space.l }, [item('Item', { size: 152 }), label('Des', { lines: 4, fits: words })]),
  buy,
]);

const content = column({ width: 128, height: 164, gap: 4 }, [
  item('Item', { size: 120 }),
  label('Prob', { look: 'small', align: 'center', fits: ['99.99%'] }),
  pressArea('Button_List_4'),
]);

/** A gift, and what can be in it. */
export const giftView = overlay('Gift', { titles: names, close: 'CloseButton', width }, [
  layers({ width: inner, height: 240 }, [
    { type: 'Image', skin: 'resources/image/effect/rays.png', x: (inner - 300) / 2, y: -30, width: 300, height: 300 },
    {
      type: 'Image',
      name: 'Logo',
      skin: 'resources/image/item/gift.png',
      width: 176,
      height: 176,
      anchorX: 0.5,
      anchorY: 0.5,
    },
  ]),
  label('Des', { lines: 2, align: 'center', fits: words }),
  layers({ ground: 'inset', height: 208, pad: space.m }, [
    list('List_4', { sideways: true, columns: 4, gap: space.s, width: inner - 2 * space.m, height: 176 }, content),
  ]),
  row({ gap: space.l }, [
    button('ContainBtn', { icon: ui('search'), textId: Show.whatIsInside, wide: true }),
    { ...buy, width: 316 },
  ]),
]);
