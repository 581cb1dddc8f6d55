import { at, circle, color, emoji, line, outline, oval, path, picture } from '../art/draw.ts';
import type { Part } from './skeleton.ts';

/** What the town's otter works with, holds up and wears, and the signs over its head. */

const night = '#3a2a1e';
const rim = outline(5);

/** A sweet on a stick; it is held at the stick's end. */
const stick = (sweet: string): Part => ({
  joint: [52, 150],
  picture: picture(104, 164, line('M52 84V158', 9, color.brown), line('M52 84V158', 4, '#e8c48e'), sweet),
});

const amber = '#f2a33a';
const sugar = outline(7, '#c9741a');
const dough = '#f7b6c0';

const table = (top: string, edge: string, work: string): Part => ({
  joint: [100, 62],
  picture: picture(
    200,
    68,
    path('M20 20H180L194 40V54Q194 62 186 62H14Q6 62 6 54V40Z', edge, rim),
    path('M20 12H180L194 42H6Z', top, rim),
    work,
  ),
});

export const things = {
  ladle: {
    joint: [26, 86],
    picture: picture(
      76,
      104,
      line('M26 98L40 36', 11, color.brown),
      line('M26 98L40 36', 5, '#e0b57c'),
      path('M10 16H70Q70 50 40 50Q10 50 10 16Z', '#d59a5b', rim),
      oval(40, 17, 30, 9, amber, outline(4)),
    ),
  },
  roller: {
    joint: [66, 22],
    picture: picture(
      132,
      44,
      line('M8 22H124', 14, color.brown),
      line('M9 22H123', 7, '#e0b57c'),
      path('M32 6H100Q106 6 106 12V32Q106 38 100 38H32Q26 38 26 32V12Q26 6 32 6Z', '#f0cf98', rim),
      line('M38 14H92', 5, '#ffffff88'),
    ),
  },
  rabbit: stick(
    path('M38 34Q26 2 38 4Q50 8 49 34M56 34Q58 2 70 5Q78 12 66 36', amber, sugar) +
      path('M52 30Q84 32 82 62Q80 92 52 92Q24 92 22 62Q22 32 52 30Z', amber, sugar) +
      line('M40 56V60M64 56V60M46 70Q52 76 58 70', 6, '#a85a12') +
      line('M32 54Q34 42 46 40', 5, '#ffe3a0'),
  ),
  chick: stick(
    path('M52 20Q86 22 86 58Q84 92 52 92Q20 92 18 58Q20 22 52 20Z', '#ffd85e', rim) +
      path('M44 20Q42 6 52 8Q62 4 60 20Z', color.red, outline(4)) +
      path('M44 56H62L53 68Z', '#f08a3a', outline(4)) +
      circle(36, 48, 5, night) +
      circle(68, 48, 5, night) +
      path('M18 62Q2 58 8 74Q14 82 26 76ZM86 62Q102 58 96 74Q90 82 78 76Z', '#f5b83d', outline(4)),
  ),
  /** Where sugar is drawn and dough is rolled. */
  slab: table(
    '#eef1ea',
    '#d3d9cf',
    line('M64 26Q76 10 92 24Q108 38 122 22Q130 12 138 24', 7, '#c9741a') +
      line('M64 26Q76 10 92 24Q108 38 122 22Q130 12 138 24', 3.5, amber),
  ),
  board: table('#f0cf98', '#cf9f5e', path('M62 32Q56 10 84 12Q100 2 118 12Q142 10 138 32Q100 42 62 32Z', dough, rim)),
  /** Sugar that ran and dough that sank. */
  spilt: stick(
    path(
      'M20 66Q18 44 44 48Q70 38 84 60Q92 78 82 96Q78 108 72 94Q64 84 58 98Q52 118 44 98Q36 86 30 92Q20 88 20 66Z',
      amber,
      sugar,
    ),
  ),
  sunk: stick(path('M14 88Q12 66 34 66Q40 50 58 58Q74 56 76 70Q94 72 90 90Q84 104 52 102Q16 102 14 88Z', dough, rim)),
  /** Three stars over the head. */
  stars: {
    joint: [120, 60],
    picture: picture(
      240,
      84,
      [
        [38, 54, 0.62, -14],
        [120, 30, 0.8, 0],
        [202, 54, 0.62, 14],
      ]
        .map(([x = 0, y = 0, size = 1, turn = 0]) =>
          at(
            x,
            y,
            path('M0 -32L9 -11L32 -9L15 6L20 29L0 17L-20 29L-15 6L-32 -9L-9 -11Z', color.gold, outline(6)),
            size,
            turn,
          ),
        )
        .join(''),
    ),
  },
  drop: {
    joint: [16, 6],
    picture: picture(
      36,
      48,
      path('M18 5Q33 26 31 33Q28 45 18 45Q8 45 5 33Q3 26 18 5Z', '#9fd6ee', outline(4, '#5b9cbd')),
    ),
  },
  drum: {
    joint: [90, 92],
    picture: picture(
      180,
      104,
      path('M12 30Q6 66 22 92Q90 112 158 92Q174 66 168 30Z', color.red, rim),
      path('M11 38Q90 64 169 38M21 84Q90 106 159 84', 'none', outline(7, color.gold)),
      oval(90, 28, 80, 20, color.cream, rim),
      oval(90, 28, 52, 11, 'none', outline(3, '#e2d1a0')),
    ),
  },
  drumstick: {
    joint: [14, 20],
    picture: picture(
      28,
      84,
      line('M14 12V64', 10, color.brown),
      line('M14 12V64', 5, '#e8c48e'),
      circle(14, 68, 11, color.red, outline(4)),
    ),
  },
  fan: { joint: [46, 84], picture: picture(92, 96, emoji('folding-hand-fan', 92)) },
  coin: {
    joint: [44, 80],
    picture: picture(
      88,
      88,
      circle(44, 44, 38, color.gold, outline(5)),
      circle(44, 44, 28, 'none', outline(4, '#d4922a')),
      at(24, 24, emoji('steaming-bowl', 40)),
    ),
  },
  bowl: {
    joint: [80, 104],
    picture: picture(
      160,
      116,
      path('M28 40Q24 14 52 18Q66 4 86 14Q112 4 118 22Q138 20 132 42Z', '#ffe08a', rim),
      line('M46 36Q54 24 64 34M74 34Q84 20 96 32M104 34Q112 26 120 36', 4, '#d9a43c'),
      path('M10 36H150Q150 92 104 100V108H56V100Q10 92 10 36Z', color.red, rim),
      line('M14 54H146', 7, color.gold),
    ),
  },
  chopsticks: {
    joint: [16, 14],
    picture: picture(
      44,
      92,
      line('M12 8L24 84M22 8L32 82', 8, color.brown),
      line('M12 8L24 84M22 8L32 82', 3.5, '#e8c48e'),
    ),
  },
  /** Worn at the stall. */
  straw: {
    joint: [92, 56],
    picture: picture(
      184,
      76,
      path('M92 6Q126 8 140 44L178 58Q178 70 92 70Q6 70 6 58L44 44Q58 8 92 6Z', '#f3d48b', rim),
      path('M46 40Q92 58 138 40L141 50Q92 68 43 50Z', color.red, outline(4)),
      line('M70 20Q80 14 92 14', 5, '#ffffff88'),
    ),
  },
} satisfies Record<string, Part>;
