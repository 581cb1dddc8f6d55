import { at, box, circle, color, line, outline, oval, type Picture, path, picture, shape } from './draw.ts';
import ui from './ui.ts';

/** One-coloured signs of 64 × 64 that are told apart by their outline alone. Screens may colour them. */

const white = color.white;
const pen = (d: string, width = 6) => line(d, width, white);
const solid = (d: string) => path(d, white, outline(3, white));
const dot = (x: number, y: number, r: number) => circle(x, y, r, white);

/** Shapes with other shapes cut out of them. */
const cut = (name: string, whole: string, ...holes: string[]) =>
  shape(
    'mask',
    { id: name, maskUnits: 'userSpaceOnUse', x: 0, y: 0, width: 64, height: 64 },
    `<rect width="64" height="64" fill="#fff"/>${holes.join('').replaceAll(white, '#000')}`,
  ) + shape('g', { mask: `url(#${name})` }, whole);

const star = (x: number, y: number, size: number) =>
  at(x, y, solid('M0 -24L7 -8L24 -6L11 5L15 22L0 13L-15 22L-11 5L-24 -6L-7 -8Z'), size);

const heart = (x: number, y: number, size: number) =>
  at(x, y, solid('M0 20C-16 9 -21 1 -19 -7C-17 -16 -5 -18 0 -8C5 -18 17 -16 19 -7C21 1 16 9 0 20Z'), size);

/** The wider it is, the more room it leaves around another. */
const plus = (x: number, y: number, width = 7) => pen(`M${x - 8} ${y}H${x + 8}M${x} ${y - 8}V${y + 8}`, width);

const person = (x: number, y: number, size = 1) =>
  at(x, y, circle(0, -14, 11, white) + path('M-20 22Q-20 2 0 2Q20 2 20 22Z', white, outline(2, white)), size);

const pot = solid('M12 32H52V42Q52 55 40 55H24Q12 55 12 42Z') + pen('M7 32H57M24 24Q19 18 24 12M40 24Q35 18 40 12');
const lantern = cut(
  'lantern',
  pen('M32 4V12M32 50V60M26 54V58M38 54V58', 4) +
    oval(32, 31, 24, 18, white) +
    box(22, 10, 20, 6, 2, white) +
    box(22, 46, 20, 6, 2, white),
  pen('M24 17Q17 31 24 45M40 17Q47 31 40 45', 3),
);
const bag = cut(
  'bag',
  solid('M12 24H52L56 56H8Z') + pen('M22 26V18Q22 8 32 8Q42 8 42 18V26'),
  dot(22, 32, 3.5) + dot(42, 32, 3.5),
);
const bubble = solid('M10 10H54Q58 10 58 16V40Q58 46 52 46H34L22 57V46H12Q6 46 6 40V16Q6 10 10 10Z');
const coins = (x: number, count: number) =>
  Array.from({ length: count }, (_, i) => box(x, 50 - i * 9, 18, 7, 3.5, white)).join('');
const lollipop = cut(
  'lollipop',
  dot(32, 24, 21) + pen('M32 40V60', 6),
  pen('M32 24Q36 20 38 25Q38 33 30 32Q22 30 24 21Q28 12 38 14', 4),
);
const doll = cut(
  'doll',
  dot(32, 16, 12) + solid('M24 28H40L54 34L50 42L42 39L46 58H18L22 39L14 42L10 34Z'),
  dot(28, 15, 2) + dot(36, 15, 2) + dot(32, 36, 2.5) + dot(32, 46, 2.5),
);
const house = solid('M32 8L58 32H50V56H14V32H6Z');

export const glyphs = {
  pot,
  lantern,
  flower: cut(
    'flower',
    [0, 72, 144, 216, 288].map((turn) => at(32, 23, oval(0, -11, 8, 9, white), 1, turn)).join('') +
      pen('M32 30V60', 5) +
      solid('M32 54Q42 40 54 44Q48 56 32 54Z'),
    dot(32, 23, 5),
  ),
  medal: cut('medal', solid('M20 36L14 60L26 54L32 60L38 54L50 60L44 36Z') + dot(32, 24, 21), star(32, 24, 0.52)),
  levels: pen('M12 30L32 12L52 30M12 50L32 32L52 50', 9),
  star: star(32, 33, 1.15),
  card: cut('card', box(6, 10, 52, 44, 8, white), person(23, 34, 0.62) + pen('M40 26H50M40 37H50', 4)),
  tools:
    at(32, 32, oval(0, -20, 9, 11, white) + pen('M0 -10V28'), 1, -40) +
    at(
      32,
      32,
      pen('M-8 -30V-18M0 -30V-18M8 -30V-18', 4) + solid('M-8 -18H8Q8 -8 0 -8Q-8 -8 -8 -18Z') + pen('M0 -8V28'),
      1,
      40,
    ),
  book: cut('book', solid('M6 12Q20 8 32 16Q44 8 58 12V50Q44 46 32 54Q20 46 6 50Z'), pen('M32 18V52', 4)),
  lollipop,
  doll,
  help: heart(32, 16, 0.7) + solid('M6 40H16L26 36H38Q42 40 38 44H30H40L54 36Q60 38 56 43L42 55H20L16 52H6Z'),
  list: cut('list', box(10, 8, 44, 50, 7, white) + box(22, 3, 20, 12, 5, white), pen('M20 26H44M20 36H44M20 46H34', 4)),
  person: person(32, 32, 1.25),
  hat: cut(
    'hat',
    solid('M16 36Q4 32 8 20Q12 12 22 15Q26 5 36 8Q42 9 43 15Q54 12 57 22Q58 33 48 36V56H16Z'),
    pen('M17 47H47', 4),
  ),
  coat: cut('coat', solid('M22 8L32 16L42 8L58 20L52 32L46 29V56H18V29L12 32L6 20Z'), pen('M32 20V56', 3.5)),
  head: cut('head', box(6, 6, 52, 52, 12, white), dot(32, 26, 11) + path('M14 52Q14 40 32 40Q50 40 50 52Z', white)),
  frame:
    cut('frame', box(4, 4, 50, 50, 12, white), box(14, 14, 30, 30, 6, white) + dot(49, 49, 15)) + star(49, 49, 0.5),
  bubble: cut('words', bubble, dot(20, 28, 4) + dot(32, 28, 4) + dot(44, 28, 4)),
  all: [10, 35].flatMap((x) => [10, 35].map((y) => box(x, y, 20, 20, 5, white))).join(''),
  crate: cut('crate', box(7, 12, 50, 42, 5, white), pen('M7 25H57M7 41H57', 3.5), pen('M20 12V54M44 12V54', 3.5)),
  bag,
  gem: cut('gem', solid('M18 12H46L58 28L32 56L6 28Z'), pen('M8 28H56M24 28L32 52L40 28L32 14Z', 3)),
  baskets:
    pen('M6 22Q32 2 58 22', 6) +
    pen('M12 20L6 40M12 20L20 40M52 20L44 40M52 20L58 40', 3) +
    solid('M3 40H23L20 56H6ZM41 40H61L58 56H44Z'),
  gift: cut(
    'gift',
    box(8, 28, 48, 30, 5, white) +
      box(5, 18, 54, 13, 4, white) +
      pen('M32 18Q16 18 18 8Q26 2 32 18Q38 2 46 8Q48 18 32 18', 5),
    pen('M32 20V58', 5) + pen('M8 32H56', 2.5),
  ),
  coinPlus: cut('coin', dot(28, 36, 24), pen('M20 30H36L32 46H24ZM28 22V30', 4) + plus(51, 15, 18)) + plus(51, 15),
  coins: coins(3, 2) + coins(23, 4) + coins(43, 6),
  friends:
    cut(
      'friends',
      person(22, 32, 1.05),
      at(46, 38, dot(0, -10, 13) + path('M-21 22Q-21 -3 0 -3Q20 -3 20 22Z', white)),
    ) + person(47, 40, 0.75),
  newFriend: person(25, 34, 1.1) + plus(52, 18),
  friendShop: cut(
    'shop',
    solid('M10 8H54L60 26H4Z') + box(9, 26, 46, 32, 3, white),
    heart(32, 42, 0.62) + pen('M4 27H60', 2.5),
  ),
  letter: cut('letter', box(5, 12, 54, 42, 6, white), pen('M9 18L32 37L55 18', 5)),
  horn: solid('M8 25H22L44 11V51L22 37H8Z') + pen('M16 40V53', 8) + pen('M54 23V39', 6),
  trophy:
    solid('M18 8H46V24Q46 38 32 38Q18 38 18 24Z') +
    pen('M18 13H8Q8 28 20 29M46 13H56Q56 28 44 29M32 38V50', 5) +
    box(18, 49, 28, 8, 3, white),
  tree:
    solid('M32 6Q46 6 47 18Q58 22 54 34Q48 43 32 42Q16 43 10 34Q6 22 17 18Q18 6 32 6Z') + pen('M32 40V58M22 58H42', 7),
  dial: pen('M8 46A25 25 0 1 1 56 46', 7) + pen('M32 42L44 20', 6) + dot(32, 42, 7),
  mallet: at(34, 30, box(-20, -22, 40, 20, 5, white) + pen('M0 0V32', 7), 1, 35) + pen('M8 56H24', 6),
  pair:
    cut(
      'under',
      at(20, 34, box(-13, -20, 26, 40, 5, white), 1, -12),
      at(43, 33, box(-17, -24, 34, 48, 7, white), 1, 10),
    ) + cut('pair', at(44, 33, box(-13, -20, 26, 40, 5, white), 1, 10), at(44, 33, star(0, 0, 0.4), 1, 10)),
  balloons: cut(
    'balloons',
    dot(24, 38, 20) + dot(48, 18, 13) + dot(51, 46, 8),
    pen('M13 34Q15 26 22 25M41 15Q43 11 47 11', 4),
  ),
  shell: cut(
    'shell',
    solid('M32 56L22 52L6 26Q10 12 22 12Q32 4 42 12Q54 12 58 26L42 52Z'),
    pen('M32 50V16M28 49L18 20M36 49L46 20', 3.5),
  ),
  flame: cut(
    'flame',
    solid('M34 5Q54 22 52 40Q50 58 32 58Q14 58 12 40Q12 30 20 22Q22 30 27 30Q30 18 34 5Z'),
    solid('M33 34Q42 42 40 48Q38 53 32 53Q25 53 24 47Q25 42 33 34Z'),
  ),
  eye: cut('eye', solid('M4 32Q18 12 32 12Q46 12 60 32Q46 52 32 52Q18 52 4 32Z'), dot(32, 32, 13)) + dot(32, 32, 7),
  ear:
    pen(
      'M14 26Q14 8 30 8Q46 8 46 24Q46 32 38 38Q34 42 34 48Q32 57 24 57Q17 57 15 50M24 27Q24 18 31 18Q37 19 36 26Q35 30 29 33',
      6,
    ) + pen('M54 14Q60 25 54 37', 5),
  info: pen('M32 30V52M25 30H32M24 52H40', 7) + dot(32, 14, 6),
  swap: pen('M12 22H48M38 10L50 22L38 34M52 44H16M26 32L14 44L26 56', 6),
  flip: solid('M26 12V52L6 52Z') + pen('M38 12V52L58 52Z', 5),
  tick: pen('M12 34L26 48L52 16', 10),
  cross: pen('M16 16L48 48M48 16L16 48', 10),
  words: dot(14, 32, 7) + dot(32, 32, 7) + dot(50, 32, 7),
  call: pen('M32 10V36', 11) + dot(32, 53, 6.5),
  house,
  share: pen('M18 32L46 16M18 32L46 48', 5) + dot(16, 32, 10) + dot(48, 15, 10) + dot(48, 49, 10),
  shield: cut('shield', solid('M32 6L54 14V32Q54 50 32 58Q10 50 10 32V14Z'), pen('M22 22L42 42M42 22L22 42', 6)),
  shieldOpen: cut('open', solid('M32 6L54 14V32Q54 50 32 58Q10 50 10 32V14Z'), pen('M21 32L29 40L43 23', 6)),
  blocked: cut(
    'blocked',
    person(28, 34, 1.15) + dot(46, 44, 17),
    circle(46, 44, 10, 'none', outline(5, white)) + pen('M39 51L53 37', 5),
  ),
  hourglass: cut(
    'glass',
    box(12, 5, 40, 8, 3, white) +
      box(12, 51, 40, 8, 3, white) +
      solid('M17 13H47Q47 25 36 32Q47 39 47 51H17Q17 39 28 32Q17 25 17 13Z'),
    path('M23 17H41Q39 23 32 27Q25 23 23 17Z', white),
  ),
} satisfies Record<string, string>;

export type Glyph = keyof typeof glyphs;

/** A sign in one colour, in a square of the given size at the origin. */
export const glyph = (name: Glyph, size: number, fill: string = white): string =>
  at(0, 0, glyphs[name].replaceAll(`"${white}"`, `"${fill}"`), size / 64);

/** A round button with a sign. */
export const roundButton = (ground: 'cream' | 'jade', name: Glyph, fill: string): Picture =>
  picture(80, 80, ui[`kit/round_${ground}.png`]?.shapes ?? '', at(20, 18, glyph(name, 40, fill)));
