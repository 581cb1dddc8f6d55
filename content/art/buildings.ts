import { color, type Pictures } from './draw.ts';
import { house, type Style } from './house.ts';

const plaster = '#fff3d6';
const brick = '#f3c9a5';
const mint = '#dff0e0';

const kinds: Record<string, Style> = {
  noodles: { roof: '#d9614a', wall: plaster, sign: 'steaming-bowl', goods: ['jar'] },
  dumplings: { roof: color.jade, wall: plaster, sign: 'dumpling', goods: ['basket'] },
  bakery: { roof: '#e3a044', wall: brick, sign: 'stuffed-flatbread', goods: ['sheaf-of-rice'] },
  tea: { roof: '#5f8f8c', wall: mint, sign: 'teacup-without-handle', goods: ['potted-plant'] },
  grill: { roof: '#b5533c', wall: brick, sign: 'oden', goods: ['fire'] },
  sweets: { roof: '#e58aa0', wall: '#fdebe6', sign: 'dango', goods: ['lollipop'] },
  warehouse: { roof: '#8a7a5c', wall: '#ecd9b0', sign: 'package', goods: ['package', 'basket'] },
  orders: { roof: '#5b8fb5', wall: plaster, sign: 'clipboard', goods: ['postbox'] },
  dock: { roof: '#4f7f9e', wall: '#e3eef2', sign: 'sailboat', goods: ['anchor', 'fish'] },
  school: { roof: '#7a9a4f', wall: plaster, sign: 'books', goods: ['potted-plant'] },
  stall: { roof: color.gold, wall: mint, sign: 'shopping-bags', goods: ['watermelon'] },
  theatre: { roof: '#9a6fb0', wall: '#f4e6f2', sign: 'performing-arts', goods: ['red-paper-lantern'] },
};

export default Object.fromEntries(
  Object.entries(kinds).flatMap(([name, style]) =>
    ([1, 2, 3] as const).map((level) => [`building/${name}_${level}.png`, house(style, level)]),
  ),
) satisfies Pictures;
