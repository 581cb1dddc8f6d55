import {
  at,
  box,
  circle,
  color,
  emoji,
  icon,
  line,
  outline,
  oval,
  type Picture,
  type Pictures,
  path,
  picture,
  shape,
} from './draw.ts';
import { townValues } from './items.ts';
import { mix } from './recolour.ts';
import { garland, hills, lantern, sky } from './street.ts';
import ui from './ui.ts';

/** A view of the size of every phone: sky with hills at its foot and lanterns above. */
const page = picture(
  720,
  1560,
  sky(720, 1460),
  garland([-52, 40], [360, 40], 70, 4),
  garland([360, 40], [772, 40], 70, 4),
  at(0, 0, hills(720 / 0.9, 1560), 0.9),
);

/** What stands behind a member of staff, by trade; the same place serves the small and the large card. */
const places: Record<string, readonly [wall: string, floor: string, left: string, right: string]> = {
  kitchen: ['#f8dcae', '#c98a52', 'pot-of-food', 'teapot'],
  field: ['#cdeaf0', '#8cc27e', 'sheaf-of-rice', 'sunflower'],
  road: ['#dfe8f5', '#d9b27a', 'basket', 'bicycle'],
  study: ['#e9dcf0', '#a4703f', 'books', 'abacus'],
};
const place = (name: string, scale: number): Picture => {
  const [wall, floor, left, right] = places[name] ?? ['', '', '', ''];
  const rays = [-2, -1, 0, 1, 2].map((i) =>
    path(`M100 190L${100 + i * 70 - 16} -10H${100 + i * 70 + 16}Z`, '#ffffff', { 'fill-opacity': 0.35 }),
  );
  return picture(
    200 * scale,
    260 * scale,
    // The corners of a card are round.
    shape('clipPath', { id: 'card' }, box(0, 0, 200, 260, 14, '#ffffff')),
    at(
      0,
      0,
      shape(
        'g',
        { 'clip-path': 'url(#card)' },
        box(0, 0, 200, 260, 0, wall),
        ...rays,
        path('M0 196Q100 176 200 196V260H0Z', floor),
        path('M0 196Q100 176 200 196', 'none', outline(3)),
        at(8, 146, emoji(left, 58)),
        at(136, 146, emoji(right, 58)),
      ),
      scale,
    ),
  );
};

/** An arch so far within the mouth of the furnace. */
const vault = (deep: number, fill: string, rim = {}) => {
  const [left, right, top] = [40 + deep, 632 - deep, 84 + deep];
  const side = `M${left} 560V${top + 150}Q${left} ${top} ${left + 150} ${top}`;
  return path(`${side}H${right - 150}Q${right} ${top} ${right} ${top + 150}V560Z`, fill, rim);
};

/** A flame on the floor of the furnace, hotter within. */
const fire = (x: number, size: number) => {
  const flame = 'M2 -53Q22 -36 20 -18Q18 0 0 0Q-18 0 -20 -18Q-20 -28 -12 -36Q-10 -28 -5 -28Q-2 -40 2 -53Z';
  return at(
    x,
    556,
    path(flame, '#d9482f') + at(0, -2, path(flame, '#f9b43c'), 0.66) + at(0, -3, path(flame, '#fff0b8'), 0.32),
    size,
  );
};

/** The front of the furnace: bricks around its warm mouth. It stands on the box with all that can go in. */
const furnace = picture(
  672,
  566,
  path('M2 564V38Q2 2 38 2H634Q670 2 670 38V564Z', '#e2a070', outline(4, color.brownDark)),
  ...Array.from({ length: 10 }, (_, i) => {
    const x = i % 2 ? 20 : 40;
    return line(`M${x} ${3 + i * 56}v56M${672 - x} ${3 + i * 56}v56M6 ${59 + i * 56}H666`, 5, '#c98253');
  }),
  vault(0, '#6b3a24', outline(7)),
  vault(34, '#8a4526'),
  vault(72, '#b85f2c'),
  vault(110, '#dd8436'),
  fire(210, 3),
  fire(462, 3),
  fire(336, 3.8),
  line('M2 563H670', 4, color.brownDark),
);

/** A plate in the colour of one of the town's three values. */
const value = (fill: string, light = 0.8) =>
  picture(
    72,
    72,
    box(2, 2, 68, 68, 22, mix(fill, '#fffef2', light), outline(4, fill)),
    path('M24 9H48', 'none', outline(5, color.white)),
  );

const portrait = picture(
  128,
  128,
  box(0, 0, 128, 128, 26, '#e2d8bd'),
  circle(64, 50, 26, '#a99a7c'),
  path('M16 128Q16 82 64 82Q112 82 112 128Z', '#a99a7c'),
  line('M52 44Q54 32 65 33Q77 35 75 46Q73 53 64 56V62', 7, color.cream),
  circle(64, 73, 4.5, color.cream),
);

/** The days that a list of tasks lasts. */
const days = (count: number) =>
  picture(
    160,
    160,
    box(14, 24, 132, 122, 18, '#fffef2', outline(6)),
    path('M14 62V42Q14 24 32 24H128Q146 24 146 42V62Z', count > 1 ? color.jade : color.red, outline(6)),
    line('M48 12V36M112 12V36', 9, color.brown),
    ...(count > 1
      ? Array.from({ length: 7 }, (_, i) => circle(38 + (i % 4) * 28, i > 3 ? 122 : 90, 10, color.jade, outline(3)))
      : [at(40, 66, emoji('sun', 80))]),
  );

const pictures = {
  page,
  furnace,
  ...Object.fromEntries(
    Object.keys(places).flatMap((name) => [
      [`place_${name}`, place(name, 1)],
      [`place_${name}_large`, place(name, 3)],
    ]),
  ),
  ...Object.fromEntries(Object.entries(townValues).map(([name, [fill]]) => [`value_${name}`, value(fill)])),
  cell_gold: value('#d4922a'),
  unknown: portrait,
  day: days(1),
  week: days(7),
  lanterns: picture(96, 160, at(48, 8, lantern(0, 0, 1.35, undefined, false))),
  blossoms: picture(
    160,
    96,
    at(4, 26, emoji('cherry-blossom', 64)),
    at(92, 20, emoji('cherry-blossom', 66)),
    at(50, 2, emoji('cherry-blossom', 56)),
  ),
  // Heads of the two privilege cards.
  lotus_head: picture(300, 72, box(3, 3, 294, 66, 22, '#f3bccb', outline(4))),
  feather_head: picture(300, 72, box(3, 3, 294, 66, 22, '#f5c46b', outline(4))),
};

/** What may happen on a bounty. */
const events = {
  rain: 'cloud-with-rain',
  wrong_turn: 'compass',
  goat: 'goat',
  strap: 'backpack',
  sleepy: 'zzz',
  sun: 'sun',
  stranger: 'waving-hand',
  short_cut: 'footprints',
  baskets: 'basket',
  friend: 'teapot',
  glitter: 'sparkles',
  note: 'scroll',
  purse: 'purse',
  pebble: 'gem-stone',
};

/** Pictures that lie at addresses of their own. */
const tap = picture(
  150,
  75,
  oval(75, 37.5, 68, 30, 'none', outline(9, color.white)),
  oval(75, 37.5, 40, 17, 'none', outline(5, '#fff0b8')),
);
const spark = picture(
  30,
  30,
  path('M15 1L19 11L29 15L19 19L15 29L11 19L1 15L11 11Z', '#ffe38a', outline(1.5, color.white)),
);
const fixed = {
  'gybiaoshi/UI_gybs_icon_dj1': tap,
  'gybiaoshi/UI_gybs_icon_dj2': spark,
  'gybiaoshi/UI_gybs_icon_zc': ui['kit/arrow_up.png'],
};

export default Object.fromEntries([
  ...Object.entries(pictures).map(([name, drawn]) => [`backdrop/${name}.png`, drawn]),
  ...Object.entries(events).map(([name, sign]) => [`event/${name}.png`, icon(sign)]),
  ['kit/recipe.png', value(color.jade, 0.95)],
  ['kit/furnace.png', value('#d99a3d', 0.95)],
  ...Object.entries(fixed).map(([name, drawn]) => [`UI/${name}.png`, drawn]),
]) satisfies Pictures;
