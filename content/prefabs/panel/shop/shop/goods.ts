import {
  column,
  item,
  label,
  layers,
  type Part,
  pressArea,
  row,
  Show,
  samples,
  size,
  space,
  ui,
} from '../../../kit/index.ts';

const HEIGHT = 286;
const edges = { left: 0, right: 0, top: 0, bottom: 0 };

/** One of the goods: what it is, how many times it can still be bought, and its price. */
export const goods: Part = layers({ height: HEIGHT }, [
  column({ ground: 'cell', height: HEIGHT, pad: [12, 8, 16] }, [
    item('Item', { size: 144 }),
    label('Name', { fontSize: 27, bold: true, align: 'center', fits: ['TextItem.ItemCfg.nameId'] }),
    label('Limit', {
      look: 'small',
      align: 'center',
      fits: [
        `Text.${Show.boughtToday} 99 99`,
        `Text.${Show.boughtThisWeek} 99 99`,
        `Text.${Show.boughtThisMonth} 99 99`,
      ],
    }),
    row({ name: 'Price', ground: 'gold', height: 48, pad: [space.m, 0], gap: space.s }, [
      { type: 'Image', name: 'Icon', skin: 'resources/image/item/coin.png', width: 40, height: 40 },
      label('Label', { bold: true, align: 'center', fits: samples.amount }),
    ]),
  ]),
  layers({ name: 'Discount', ground: 'jade', width: 84, height: 60, x: 0, y: 0 }, [
    label('Label', { look: 'sign', fontSize: size.small, align: 'center', fits: ['30%'] }),
  ]),
  layers({ name: 'SoldOut', ground: 'toast', alpha: 0.75, layout: edges, visible: false }, [
    { type: 'Image', name: 'Image', skin: ui('check'), width: 96, height: 96, layout: { centerX: 0, centerY: 0 } },
  ]),
  pressArea('Button_List_2'),
]);
