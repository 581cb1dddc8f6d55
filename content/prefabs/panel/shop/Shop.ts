import type { NodeSpec } from '../../../../src/engine/index.ts';
import {
  amount,
  button,
  color,
  found,
  inside,
  label,
  layers,
  list,
  type Part,
  panel,
  pressArea,
  row,
  samples,
  screen,
  space,
  tabs,
  touch,
  ui,
} from '../../kit/index.ts';
import { withOverlays } from '../../kit/overlay.ts';
import { buyView, giftView } from './shop/buying.ts';
import { goods } from './shop/goods.ts';

const { width } = inside;
const COUNTER = 214;

/** What the player can pay with. The third slot stands alone, for it is often empty. */
const slot = (name: string, sign: string, [x, y, wide]: readonly number[], ...more: readonly Part[]): Part => {
  const part = amount(name, { width: wide, height: 72 });
  const [icon, count] = part.nodes ?? [];
  const nodes = [{ ...icon, skin: `resources/image/item/${sign}.png` } as Part, count as Part, ...more];
  return { ...part, x, y, nodes };
};

const STRIPE = width / 12;

/** A stripe of the awning, with its round end. */
function stripe(x: number): number[] {
  const half = STRIPE / 2;
  const end = Array.from({ length: 13 }, (_, i) => (i * Math.PI) / 12);
  return [
    x,
    0,
    x + STRIPE,
    0,
    ...end.flatMap((angle) => [x + half + half * Math.cos(angle), 26 + half * Math.sin(angle)]),
  ];
}

/** Over the counter, as over the stalls of the street. */
const awning: Part = {
  type: 'Shape',
  x: 0,
  y: 0,
  width,
  height: COUNTER,
  drawings: [color.jade, color.cream].map((fill, first) => ({
    polygons: Array.from({ length: 6 }, (_, i) => stripe(STRIPE * (2 * i + first))),
    fill,
    stroke: color.brown,
    strokeWidth: 4,
  })),
};

const counter = layers({ name: 'Currency', ground: 'inset', width, height: COUNTER }, [
  {
    type: 'Node',
    name: 'Keeper',
    clip: true,
    x: 4,
    y: 4,
    width: 200,
    height: COUNTER - 8,
    nodes: [{ type: 'Image', skin: 'resources/image/character/bust/mo.png', x: 0, y: 0, width: 200, height: 258 }],
  },
  awning,
  slot('Image_3', 'town_voucher', [396, 40, 256]),
  slot('Image_1', 'coin', [176, 122, 208]),
  slot(
    'Image_2',
    'gem',
    [396, 122, 256],
    { type: 'Image', name: 'Icon', skin: ui('plus'), width: 48, height: 48 },
    pressArea('RechargeBtn', { layout: { left: 0, right: 0, top: -8, bottom: -8 } }),
  ),
]);

const restock = (name: string, x: number, ...caption: readonly NodeSpec[]): Part => {
  const part = button(name, { color: name === 'FreshBtn' ? 'jade' : 'cream', width: 240, x, y: 948 });
  const face = row({ width: 240, height: touch - 8, pad: [space.m, 0], gap: space.s, x: 0, y: 0 }, caption);
  return {
    ...part,
    nodes: [face, label('Tips', { look: 'small', fits: ['Text.10265 99'], align: 'center', x: 0, y: 92, width: 240 })],
  };
};

const LIST = 890;

/** Only the pedlar changes his goods. In the other shops the list takes the room of the buttons. */
const shelves = layers({ name: 'Bg_2', ground: 'inset' }, [
  list('List_2', { columns: 2, x: space.m, y: space.m, width: 496, height: LIST }, goods),
  { type: 'Image', name: 'Line', skin: ui('white'), color: '#d8c48c', x: space.m, y: 922, width: 496, height: 4 },
  restock('FreshBtn', space.m, label('Label', { fits: [10266, ...samples.time], bold: true, align: 'center' })),
  restock(
    'TicketBtn',
    272,
    { type: 'Image', name: 'Image', skin: 'resources/image/item/ticket.png', width: 48, height: 48 },
    label('Label', { fits: ['10'], bold: true, width: 50 }),
  ),
  label('Percent', {
    look: 'small',
    fits: ['Text.10025 99'],
    align: 'center',
    visible: false,
    x: space.m,
    y: 1076,
    width: 496,
  }),
]);

const page = panel({ titles: ['Text.ShopCfg.name'], help: true, gap: space.l }, [
  counter,
  row({ gap: space.m, align: 'start' }, [tabs('List_1', [10238, 10240, 10550, 'Text.ShopCfg.name']), shelves]),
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
