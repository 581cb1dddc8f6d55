import { at, box, circle, color, emoji, icon, line, outline, type Pictures, path, picture } from './draw.ts';
import { lantern } from './street.ts';
import { glow } from './town/plot.ts';

const roofs = ['#d9614a', color.jade, '#e3a044', '#5f8f8c'];

/** A small house that stands at the point given. */
const house = (x: number, y: number, size: number, roof: string) =>
  at(
    x,
    y,
    box(-15, -26, 30, 26, 2, '#fff3d6', outline(3)) +
      box(-5, -16, 10, 16, 2, glow.window, outline(2)) +
      path('M-22 -24Q-12 -28 -9 -42H9Q12 -28 22 -24Z', roof, outline(3)),
    size,
  );

const row = (count: number, y: number, size: number) =>
  Array.from({ length: count }, (_, i) =>
    house(80 + (i - (count - 1) / 2) * 40 * size, y, size, roofs[i % roofs.length] as string),
  ).join('');

const tower = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    [0, 1, 2]
      .map(
        (i) =>
          box(-14 + i * 3, -24 - i * 26, 28 - i * 6, 24, 2, '#fff3d6', outline(3)) +
          path(
            `M${-26 + i * 4} ${-22 - i * 26}Q-12 ${-26 - i * 26} -8 ${-34 - i * 26}H8Q12 ${-26 - i * 26} ${26 - i * 4} ${-22 - i * 26}Z`,
            color.red,
            outline(3),
          ),
      )
      .join('') + line('M0 -86V-100', 4, color.gold),
    size,
  );

/** The last light over the town. */
const evening = ['#8f88ad', '#e5a195', '#fdd9a0'];

/** The town in a round frame, as it grows from a stop to a legend. `sky`: its colours from above. */
const town = (sky: readonly string[], ground: string, shapes: string, rim: string = color.brownLight) =>
  picture(
    160,
    160,
    '<clipPath id="round"><circle cx="80" cy="80" r="68"/></clipPath><g clip-path="url(#round)">',
    ...sky.map((fill, i) => box(0, i * 28, 160, 160, 0, fill)),
    path('M0 96Q40 70 80 92T160 88V160H0Z', ground),
    shapes,
    '</g>',
    circle(80, 80, 70, 'none', outline(13)),
    circle(80, 80, 70, 'none', outline(6, rim)),
  );

const water = path('M0 122Q40 112 80 122T160 122V160H0Z', '#6f9cc2') + line('M20 138H52M84 146H122', 4, '#e9a99c');
const bridge = path('M18 122Q80 62 142 122H126Q80 84 34 122Z', color.brownLight, outline(4));
const night =
  circle(116, 40, 11, '#fff0c2') +
  [
    [40, 34],
    [66, 24],
    [92, 46],
  ]
    .map(([x = 0, y = 0]) => circle(x, y, 2.5, '#fff3cf'))
    .join('');

const towns = {
  stop: town(
    evening,
    '#7fa873',
    house(80, 118, 1.3, roofs[0] as string) +
      line('M122 118V84', 5, color.brown) +
      box(108, 76, 28, 16, 3, color.gold, outline(3)),
  ),
  street: town(evening, '#7fa873', row(3, 110, 1) + box(0, 112, 160, 20, 0, '#c7a58e')),
  bridge: town(evening, '#7fa873', row(4, 96, 0.8) + water + bridge, color.jade),
  festival: town(
    ['#3d6f8a'],
    '#5f8f6f',
    `${night}${row(3, 120, 1.05)}${[30, 80, 130].map((x, i) => lantern(x, i === 1 ? 26 : 18, 0.42)).join('')}`,
    color.red,
  ),
  legend: town(
    ['#27506b'],
    '#4f7f63',
    night +
      tower(80, 116, 0.92) +
      house(34, 122, 0.85, color.jade) +
      house(126, 122, 0.85, color.jade) +
      at(16, 30, emoji('sparkles', 30)) +
      at(112, 52, emoji('sparkles', 26)),
    color.gold,
  ),
};

/** Emblems of the titles, from the first place to all others. */
const laurel = [-1, 1]
  .flatMap((side) =>
    [-54, -18, 18, 54].map((turn) =>
      at(48, 48, path('M29 4Q34 -12 46 -8Q46 5 29 4Z', color.jade, outline(3)), `${side} 1`, side * turn),
    ),
  )
  .join('');
const plate = (fill: string, light: string) => circle(48, 48, 30, fill, outline(5)) + circle(48, 48, 21, light);
const titles = {
  1: picture(96, 96, laurel, plate(color.gold, '#fff0b8'), at(27, 24, emoji('crown', 42))),
  2: picture(96, 96, plate(color.gold, '#fff0b8'), at(27, 24, emoji('crown', 42))),
  3: picture(96, 96, laurel, plate('#c3ccd4', '#f4f7f9'), at(30, 29, emoji('star', 36))),
  4: picture(96, 96, plate('#c3ccd4', '#f4f7f9'), at(30, 29, emoji('star', 36))),
  5: picture(96, 96, plate(color.brownLight, color.cream), at(30, 29, emoji('house', 36))),
};

/** The grounds and the signs of the two privilege cards: white, in a rim of their colour. */
const privilege = (rim: string) =>
  picture(72, 72, box(2, 2, 68, 68, 24, rim, outline(4)), box(14, 14, 44, 44, 14, '#fffef2'));

export default Object.fromEntries([
  ...Object.entries(towns).map(([name, drawn]) => [`feature/town_${name}.png`, drawn]),
  ...Object.entries(titles).map(([place, drawn]) => [`kit/title_${place}.png`, drawn]),
  ['kit/privilege_1.png', privilege('#f3bccb')],
  ['kit/privilege_2.png', privilege('#f5c46b')],
  ['feature/privilege_1.png', icon('lotus')],
  ['feature/privilege_2.png', icon('feather')],
  [
    'feature/day_seven.png',
    picture(160, 160, at(10, 14, emoji('wrapped-gift', 140)), at(104, 4, emoji('sparkles', 52))),
  ],
]) satisfies Pictures;
