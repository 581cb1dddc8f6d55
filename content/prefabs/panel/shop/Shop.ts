import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  button,
  found,
  label,
  layers,
  list,
  type Part,
  panel,
  pressArea,
  row,
  Show,
  samples,
  screen,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { counter, slot } from './counter.ts';
import { buyView, giftView } from './shop/buying.ts';
import { goods } from './shop/goods.ts';

/** The third slot stands alone, for it is often empty. */
const pedlar = counter('mo', [
  slot('Image_3', 'town_voucher', [402, 40, 254]),
  slot('Image_1', 'coin', [192, 122, 200]),
  slot(
    'Image_2',
    'gem',
    [402, 122, 254],
    { type: 'Image', name: 'Icon', skin: ui('plus'), width: 48, height: 48 },
    pressArea('RechargeBtn', { layout: { left: 0, right: 0, top: -8, bottom: -8 } }),
  ),
]);

const restock = (name: string, x: number, ...caption: readonly NodeSpec[]): Part => {
  const part = button(name, { color: name === 'FreshBtn' ? 'jade' : 'cream', width: 240, x, y: 948 });
  const face = row({ width: 240, height: touch - 8, pad: [space.m, 0], gap: space.s, x: 0, y: 0 }, caption);
  return {
    ...part,
    nodes: [
      face,
      label('Tips', {
        look: 'small',
        fits: [`Text.${Show.refreshesLeft} 99`],
        align: 'center',
        x: 0,
        y: 92,
        width: 240,
      }),
    ],
  };
};

/** Three rows of goods. */
const LIST = 890;

/** Only the pedlar changes his goods. In the other shops the list takes the room of the buttons. */
const shelves = layers({ name: 'Bg_2', ground: 'wood' }, [
  list('List_2', { columns: 2, x: space.m, y: space.m, width: 496, height: LIST }, goods),
  { type: 'Image', name: 'Line', skin: ui('white'), color: '#d8c48c', x: space.m, y: 920, width: 496, height: 4 },
  restock(
    'FreshBtn',
    space.m,
    label('Label', { look: 'call', fits: [Show.newGoods, ...samples.time], align: 'center' }),
  ),
  restock(
    'TicketBtn',
    272,
    { type: 'Image', name: 'Image', skin: 'resources/image/item/ticket.png', width: 48, height: 48 },
    label('Label', { fits: ['10'], bold: true, width: 50 }),
  ),
  label('Percent', {
    look: 'small',
    fits: [`Text.${Show.gemsReturnTokens} 99`],
    align: 'center',
    visible: false,
    x: space.m,
    y: 1076,
    width: 496,
  }),
]);

const page = panel({ titles: ['Text.ShopCfg.name'], help: true, lit: true, gap: space.l }, [
  pedlar,
  row({ gap: space.m, align: 'start' }, [
    tabs('List_1', [Show.exchange, Show.pedlar, Show.tokens, 'Text.ShopCfg.name']),
    shelves,
  ]),
]);

export default withOverlays(page, [
  found('info1Button', {
    x: screen.width - space.l - touch,
    y: screen.top,
    width: touch,
    height: touch,
  }),
  buyView,
  giftView,
]);
