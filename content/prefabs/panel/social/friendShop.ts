import {
  column,
  label,
  layers,
  list,
  type Part,
  plate,
  pressArea,
  row,
  Show,
  samples,
  space,
} from '../../kit/index.ts';

const names = ['TextItem.ItemCfg.nameId', 'TextItem.CurrencyCfg.nameId'];

const picture: Part = layers({ width: 120, height: 120 }, [
  { type: 'Image', name: 'Bg', width: 120, height: 120 },
  { type: 'Image', name: 'Item', width: 94, height: 94 },
  label('Number', { look: 'count', align: 'right', fits: samples.count, x: 0, y: 87, width: 120 }),
]);

const goods = column({ ground: 'cell', height: 320, pad: space.m, gap: space.s }, [
  label('Name', { fontSize: 27, bold: true, align: 'center', fits: names }),
  picture,
  label('Limit', {
    look: 'small',
    align: 'center',
    fits: [`Text.${Show.boughtToday} 10 10`, `Text.${Show.boughtThisWeek} 10 10`, `Text.${Show.boughtThisMonth} 10 10`],
  }),
  row({ ground: 'gold', height: 60, pad: [space.m, 0], gap: space.s }, [
    { type: 'Image', name: 'Image', width: 44, height: 44 },
    label('Price', { bold: true, fits: samples.count, width: 96 }),
  ]),
  plate('Cover', 'toast', { alpha: 0.6, visible: false }),
  label('SellOut', {
    look: 'light',
    bold: true,
    textId: Show.friendShopSoldOut,
    align: 'center',
    visible: false,
    layout: { left: 0, right: 0, centerY: 0 },
  }),
  pressArea('Button_List_4'),
]);

export const friendShop = column({ name: 'FriendShop', gap: space.m, visible: false }, [
  list('List_4', { columns: 2, gap: space.m }, goods),
  row({ name: 'BottomBox', ground: 'inset', height: 72, gap: space.s }, [
    label('Label', { textId: Show.tokensYouHave, align: 'right' }),
    { type: 'Image', name: 'Image', width: 48, height: 48 },
    label('Number', { bold: true, fits: samples.amount }),
  ]),
]);
