import {
  button,
  column,
  dialog,
  item,
  label,
  layers,
  list,
  type Part,
  pressArea,
  Show,
  samples,
  space,
} from '../../kit/index.ts';

const width = 640;
const inner = width - 2 * space.xl;
const middle = { layout: { centerX: 0, centerY: 0 }, visible: false } as const;

const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];
const descriptions = ['TextItem.ItemCfg.desId', 'TextItem.CurrencyCfg.desId'];

/** Buys for the price upon it, whose sign stands before the number. */
const buyButton = (): Part => {
  const face = button('BuyBtn', { color: 'gold', width: inner });
  const sign = { type: 'Image', name: 'Image', x: -60, y: -6, width: 52, height: 52 } as const;
  const line = { look: 'title', y: 18, height: 42 } as const;
  const word = label('', { ...line, textId: Show.buy, align: 'right', x: 0, width: inner / 2 - 48 });
  const price = label('Price', { ...line, fits: samples.count, x: inner / 2 + 24, width: 200 });
  return { ...face, nodes: [word, { ...price, nodes: [sign] }] };
};

const words = label('Des', { align: 'center', fits: descriptions, lines: 3 });

/** One thing of the friends' shop. */
export const buy = dialog({ name: 'Buy', titles: names, close: 'CloseButton', width, ...middle }, [
  item('Icon', { size: 168 }),
  words,
  buyButton(),
]);

/** A gift and what is in it. */
export const gift = dialog({ name: 'Gift', titles: names, close: 'CloseButton', width, ...middle }, [
  words,
  layers({ name: 'Bottom', ground: 'inset', height: 232, pad: space.m }, [
    list(
      'List_5',
      { sideways: true, columns: 3, gap: space.m },
      column({ width: 164, height: 192, gap: 4 }, [
        item('', { size: 120 }),
        label('Name', { look: 'small', align: 'center', lines: 2, fits: names }),
        pressArea('Button_List_5'),
      ]),
    ),
  ]),
  buyButton(),
]);
