import { at, box, circle, color, emoji, line, outline, type Pictures, path, picture } from './draw.ts';
import { oneMaterial } from './recolour.ts';

const amber = '#e8921f';

/** Hangs from a red cord and ends in a tassel. */
const charm = (shapes: string) =>
  picture(
    96,
    96,
    line('M48 4Q38 14 48 24Q58 14 48 4', 5, '#b93c29'),
    line('M48 70V92M41 74V90M55 74V90', 5, color.red),
    shapes,
    circle(48, 72, 6, color.gold, outline(3)),
  );

const bead = (x: number, y: number, r: number) =>
  circle(x, y, r, amber, outline(5, '#8f3d06')) +
  circle(x + r * 0.15, y + r * 0.2, r * 0.62, '#ffc04a') +
  path(
    `M${x - r * 0.1} ${y + r * 0.55}q${r * 0.1} -${r * 0.8} ${r * 0.6} -${r * 0.7}q0 ${r * 0.6} -${r * 0.6} ${r * 0.7}z`,
    '#8a6a1e',
  ) +
  line(`M${x - r * 0.55} ${y - r * 0.25}Q${x - r * 0.4} ${y - r * 0.6} ${x - r * 0.05} ${y - r * 0.62}`, 5, '#ffe9ad');

/** A face as it is painted for the stage. */
const mask =
  path('M48 8Q84 8 84 42Q84 72 48 90Q12 72 12 42Q12 8 48 8Z', '#fffaf0', outline(5)) +
  path('M48 11Q81 11 81 42Q76 30 62 30Q50 30 48 48Q46 30 34 30Q20 30 15 42Q15 11 48 11Z', color.red) +
  path('M42 14H54L50 30H46Z', color.gold) +
  path('M22 47Q32 36 43 48Q32 55 22 47ZM74 47Q64 36 53 48Q64 55 74 47Z', '#3a2a20') +
  circle(33, 47, 3, color.white) +
  circle(63, 47, 3, color.white) +
  line('M38 71Q48 77 58 71', 5, '#b93c29') +
  path('M20 60Q30 60 34 68Q28 70 24 68ZM76 60Q66 60 62 68Q68 70 72 68Z', color.red);

const items = {
  // A star on a ribbon, for the staff to wear.
  star_pin: picture(
    96,
    96,
    path('M30 50L20 90L38 80L48 92L58 80L76 90L66 50Z', color.jade, outline(5)),
    at(9, 0, emoji('star', 78)),
  ),
  // A slip of bamboo to draw with at the fair.
  lantern_token: picture(
    96,
    96,
    at(
      54,
      50,
      box(-13, -44, 26, 88, 9, '#efd9a0', outline(5)) + box(-13, -44, 26, 22, 9, color.red, outline(5)),
      1,
      16,
    ),
    at(4, 22, emoji('red-paper-lantern', 62)),
  ),
  delivery_note: picture(
    96,
    96,
    path('M16 8H80V84L69 76L58 84L48 76L38 84L27 76L16 84Z', '#fffef2', outline(5)),
    line('M28 22H52M28 34H46', 5, '#cdb67c'),
    at(30, 34, emoji('takeout-box', 40)),
    circle(72, 22, 15, color.jade, outline(4)),
    line('M72 15V29M65 22H79', 5, color.white),
  ),
  river_1: picture(96, 96, emoji('spiral-shell', 96)),
  river_2: picture(
    96,
    96,
    path('M10 56Q12 28 42 24Q76 18 86 46Q92 72 60 78Q14 84 10 56Z', '#8fa9b5', outline(5)),
    path('M14 60Q26 74 58 73Q84 68 86 52Q90 72 60 78Q20 82 14 60Z', '#6f8a98'),
    line('M30 26Q42 46 34 78M42 25Q56 44 47 79', 4, '#e9f1f3'),
    line('M22 42Q26 34 34 32', 5, '#c9dae0'),
  ),
  river_3: picture(96, 96, bead(48, 48, 36)),
  river_4: picture(96, 96, emoji('compass', 96)),
  river_5: picture(
    96,
    96,
    at(
      49,
      47,
      path('M-9 -42H9V-22Q24 -14 24 2V34Q24 42 16 42H-16Q-24 42 -24 34V2Q-24 -14 -9 -22Z', '#bfe3dc', outline(5)) +
        box(-12, -8, 24, 42, 5, '#fff3cf', outline(3)) +
        line('M-5 2H5M-5 11H5M-5 20H5', 3, color.brownLight) +
        box(-10, -49, 20, 16, 4, '#b98650', outline(4)) +
        line('M-17 4V26', 4, color.white),
      0.92,
      28,
    ),
  ),
  town_voucher: picture(
    96,
    96,
    at(
      48,
      48,
      path('M-42 -26H42V-10A10 10 0 0 0 42 10V26H-42V10A10 10 0 0 0 -42 -10Z', color.jadeLight, outline(5)) +
        box(-32, -18, 64, 36, 6, color.cream, outline(3, color.jadeDark)) +
        at(-17, -18, emoji('house', 34)),
      1,
      -10,
    ),
  ),
  festival_mask: picture(96, 96, mask),
  amber_charm: charm(bead(48, 46, 23)),
  shell_charm: charm(at(21, 18, emoji('spiral-shell', 54))),
};

const golden = (name: string, size: number) =>
  oneMaterial(emoji(name, size), ['#7a4a12', '#d4922a', '#ffd470', '#fff0b8']);

/** A frame around a player's head, with whatever adorns it. */
const frame = (rim: string, light: string, ...signs: string[]) =>
  picture(
    160,
    160,
    box(14, 14, 132, 132, 30, 'none', outline(17)),
    box(14, 14, 132, 132, 30, 'none', outline(11, rim)),
    box(14, 14, 132, 132, 30, 'none', outline(3, light)),
    ...signs,
  );

/** A sign at the lower corner of a frame, and a small one above. */
const signs = (large: string, small: string) => [at(2, 0, small), at(98, 98, large)];

const frames = {
  401: frame('#cfa878', '#f3e3c4'),
  402: frame('#e0a02e', '#fff0b8', ...signs(golden('spoon', 60), golden('spoon', 34))),
  403: frame('#a9745a', '#f8c7d4', ...signs(emoji('cherry-blossom', 60), emoji('cherry-blossom', 34))),
  404: frame(color.jade, '#cfeeda', ...signs(emoji('lotus', 60), emoji('lotus', 34))),
  405: frame(color.red, '#ffd470', ...signs(golden('feather', 60), emoji('fire', 34))),
  406: frame('#e58aa0', '#ffe1ea', ...signs(emoji('ribbon', 60), emoji('red-heart', 34))),
  407: picture(
    160,
    160,
    box(14, 14, 132, 132, 30, 'none', outline(17, '#8f3d06')),
    box(14, 14, 132, 132, 30, 'none', outline(11, amber)),
    box(14, 14, 132, 132, 30, 'none', outline(3, '#ffe596')),
    bead(128, 128, 24),
    bead(19, 19, 13),
  ),
  408: frame('#d98a1f', '#ffe596', ...signs(emoji('honey-pot', 60), emoji('honeybee', 34))),
  409: frame('#b8402e', '#ffb59c', ...signs(emoji('red-paper-lantern', 60), emoji('red-paper-lantern', 34))),
};

/** A line of a chat with a sign in its lower right corner. It stretches as the plain one does. */
const bubble = (fill: string, rim: string, sign: string) =>
  picture(
    72,
    72,
    path('M2 15L13 11Q14 3 24 3H59Q69 3 69 13V59Q69 69 59 69H23Q13 69 13 59V26Z', fill, outline(4, rim)),
    at(47, 47, emoji(sign, 24)),
  );

const bubbles = {
  502: bubble('#fff3cf', '#d4922a', 'cloud'),
  503: bubble('#fdeae6', '#d8604f', 'cherries'),
  504: bubble('#e6f5ea', color.jadeDark, 'herb'),
  505: bubble('#fbe9d2', '#c2543f', 'feather'),
  506: bubble('#e9eefb', '#6a7fb8', 'star'),
  507: bubble('#fbeef2', '#b98a9a', 'spiral-shell'),
  508: bubble('#fff6d6', '#c98a1f', 'honeybee'),
  509: bubble('#fdebe2', '#b8402e', 'red-paper-lantern'),
};

/** Rows of dots count the grade, so that it is told without colour. */
const dots = (count: number) =>
  Array.from({ length: count }, (_, i) => circle(48 + (i - (count - 1) / 2) * 15, 84, 6, color.white, outline(3))).join(
    '',
  );

/** The sign of a craft in three grades. */
const craft = (fill: string, light: string, sign: string, grade: number) =>
  picture(
    96,
    96,
    circle(48, 46, 42, fill, outline(5)),
    circle(48, 46, 32, light),
    at(20, 17, emoji(sign, 56)),
    dots(grade),
  );

const crafts = {
  '101_1': craft(amber, '#fff0c8', 'lollipop', 1),
  '101_2': craft(amber, '#fff0c8', 'candy', 2),
  '101_3': craft(amber, '#fff0c8', 'honey-pot', 3),
  '102_1': craft('#e58aa0', '#fdebe6', 'dumpling', 1),
  '102_2': craft('#e58aa0', '#fdebe6', 'performing-arts', 2),
  '102_3': craft('#e58aa0', '#fdebe6', 'crown', 3),
};

const named = (from: string, pictures: Pictures) =>
  Object.entries(pictures).map(([name, drawn]) => [`${from}${name}.png`, drawn]);

export default Object.fromEntries([
  ...named('item/', items),
  ...named('look/frame_', frames),
  ...named('look/bubble_', bubbles),
  ...named('kit/craft_', crafts),
]) satisfies Pictures;
