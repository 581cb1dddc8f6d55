import {
  at,
  box,
  circle,
  color,
  emoji,
  line,
  outline,
  oval,
  type Picture,
  type Pictures,
  path,
  picture,
} from './draw.ts';
import { lantern } from './street.ts';
import { cat } from './town/cat.ts';

const disc = (x: number, y: number, fill: string, edge: string) =>
  circle(x, y, 27, edge, outline(4)) + circle(x, y, 20, fill);

/** A round sign on a post, with the level of the house beside it. */
const post = (fill: string, edge: string, behind = '') =>
  picture(
    104,
    108,
    oval(58, 102, 16, 5, color.brownDark, { 'fill-opacity': 0.2 }),
    box(47, 70, 10, 34, 4, color.brownLight, outline(4)),
    behind,
    // A light rim sets it off from roofs and ground of all colours.
    circle(52, 52, 32, '#fff2cf'),
    disc(52, 52, fill, edge),
  );

const crown = path('M28 34L24 10L40 20L52 5L64 20L80 10L76 34Z', color.gold, outline(4));

/** A twig on either side. */
const leaves = (fill: string, scale = 1) =>
  [-1, 1]
    .flatMap((side) =>
      [-50, -15, 20, 55].map((turn) =>
        at(52, 52, oval(side * 38 * scale, 0, 11 * scale, 7 * scale, fill, outline(3)), 1, side * turn),
      ),
    )
    .join('');

/** The cloth over a page, as over a stall: stripes that hang over a rail, with round ends and their shadow. */
const cloth = (width: number, count: number): Picture => {
  const wide = width / count;
  const end = (i: number, top: number, fall: number) =>
    `M${i * wide} ${top}h${wide}v${fall}a${wide / 2} 20 0 0 1 ${-wide} 0Z`;
  const all = Array.from({ length: count }, (_, i) => i);
  return picture(
    width,
    60,
    ...all.map((i) => path(end(i, 14, 20), color.brownDark, { 'fill-opacity': 0.2 })),
    ...all.map((i) => path(end(i, -8, 36), i % 2 ? '#fff6dc' : '#f0936a', outline(4))),
    ...all.map((i) => path(`M${i * wide + 2} 0h${wide - 4}v10h${4 - wide}Z`, i % 2 ? '#f6e2b6' : '#dd7a52')),
  );
};

/**
 * What pages lie on: an evening sky, light enough for dark words, with the last light at its foot. So low a picture fills a page
 * because the graphics card blends its rows into each other. Only its rim keeps its width.
 */
const evening = (): Picture => {
  const [width, rim] = [392, 4];
  const rows = [
    ...['#1f4468', '#27547a', '#37698d', '#587ba3', '#8a86ad', '#c08fa5', '#e49b91'],
    ...['#f3ab83', '#f9bb80', '#fcc987', '#fdd195', '#fdd195'],
  ];
  return picture(
    width,
    rows.length,
    ...rows.map((fill, y) => box(0, y, width, 1, 0, fill)),
    ...[0, width - rim].map((x) => box(x, 0, rim, rows.length, 0, color.brown)),
  );
};

/**
 * A hill behind which the sun has gone, half as large as pages show it. Each is a picture of its own: a soft edge is kept
 * before nothing, but not between two greens.
 */
const hill = (height: number, top: number, rise: number, shift: number, fill: string): Picture => {
  const width = 388;
  const crest = Array.from({ length: 49 }, (_, i) => {
    const x = (width * i) / 48;
    return `${x} ${(top - rise * Math.sin((x - 14) / 75 + shift)).toFixed(1)}`;
  });
  return picture(width, height, path(`M${crest.join('L')}V${height}H0Z`, fill));
};

/** Pictures that the shared parts of the prefabs need beyond those of the interface. */
const pictures = {
  // For the screen to colour.
  white: picture(8, 8, box(0, 0, 8, 8, 0, color.white)),

  // A row of stitches between two parts.
  stitches: picture(672, 6, ...Array.from({ length: 28 }, (_, i) => line(`M${i * 24 + 6} 3h12`, 4, '#cdb67c'))),

  page: evening(),
  hill_1: hill(84, 35, 30, 2.2, '#7f9f95'),
  hill_2: hill(64, 16, 13, 0.6, '#5f8f80'),
  hill_3: hill(20, 9, 6, 3.4, '#7d9f66'),
  eaves: cloth(776, 13),
  roof: picture(
    160,
    64,
    path('M4 58Q36 50 50 12H110Q124 50 156 58Z', color.jade, outline(6, color.brownDark)),
    path('M54 24H106', 'none', outline(5, color.jadeLight)),
    line('M48 36L38 52M62 36L58 52M112 36L122 52M98 36L102 52', 4, color.jadeDark),
    line('M46 10H114', 10, color.brownDark),
  ),
  lantern: picture(124, 126, lantern(62, 18, 1)),
  // A small wooden sign for words on the page.
  plaque: picture(
    56,
    48,
    box(2, 4, 52, 42, 12, '#4a2d17', outline(3, '#3d2614')),
    box(2, 2, 52, 40, 12, '#7c4f2a', outline(3, '#3d2614')),
    path('M16 7H40', 'none', outline(3, '#a8733f')),
  ),

  // The pointer of the guide: white rings, which the screen may colour, and a hand whose fingertip lies in their middle.
  ring: picture(128, 128, circle(64, 64, 56, 'none', outline(9, color.white))),
  disc: picture(128, 128, circle(64, 64, 60, color.white, { 'fill-opacity': 0.55 })),
  hand: picture(112, 112, emoji('backhand-index-pointing-up', 112)),

  // An arrow that fills while a finger holds a building.
  hold: picture(72, 88, path('M8 8H64V44L36 80L8 44Z', color.white)),
  hold_rim: picture(72, 88, path('M8 8H64V44L36 80L8 44Z', color.sand, outline(6))),

  // A line of a chat: a plate with its tip at the upper left.
  chat: picture(
    72,
    72,
    path('M2 15L13 11Q14 3 24 3H59Q69 3 69 13V59Q69 69 59 69H23Q13 69 13 59V26Z', '#fffef2', outline(3)),
  ),

  level: picture(64, 64, disc(32, 32, color.brownLight, color.brownDark)),

  // Houses with a good rank have finer signs.
  sign_1: post(color.gold, '#c98a1e', crown),
  sign_2: post(color.jade, color.jadeDark, leaves(color.jade)),
  sign_3: post(color.jade, color.jadeDark),
  sign_4: post('#c98a52', '#9c6436', leaves(color.brownLight, 0.72)),
  sign_5: post(color.brownLight, color.brownDark),

  // A building can rise: seen upon roofs of all colours.
  rise: picture(
    76,
    80,
    path('M38 10L66 40H50V68H26V40H10Z', color.white, outline(16, color.brownDark)),
    path('M38 10L66 40H50V68H26V40H10Z', color.jade, outline(9, '#fffef2')),
  ),

  // A wooden board that hangs over a building.
  board: picture(
    72,
    56,
    box(3, 3, 66, 50, 16, color.brownDark, outline(4, '#3a2813')),
    line('M20 12H52', 4, color.brown),
  ),

  // The cat of the town on its cushion, for a list that has nothing to show.
  asleep: picture(
    240,
    180,
    oval(116, 150, 112, 26, color.jadeDark, outline(4)),
    oval(116, 140, 112, 26, color.jade, outline(4)),
    at(10, 20, cat(2.7).shapes, 1.5),
    line('M93 22H107L95 38H109M106 3H117L107 13H118', 6, '#5b8fb5'),
  ),

  // An egg that has just been broken onto the dough.
  egg_open: picture(
    96,
    96,
    path('M48 8Q80 6 86 36Q96 62 70 78Q48 96 26 82Q2 70 10 42Q18 10 48 8Z', color.white, outline(4, '#e2d1a0')),
    circle(48, 48, 20, color.gold, outline(3, '#d98a1e')),
    at(40, 38, circle(0, 0, 5, '#ffe6a6')),
  ),
};

export default Object.fromEntries(
  Object.entries(pictures).map(([name, drawn]) => [`kit/${name}.png`, drawn]),
) satisfies Pictures;
