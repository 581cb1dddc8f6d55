import { at, box, circle, color, emoji, icon, line, outline, oval, type Picture, path, picture } from '../art/draw.ts';
import { cat } from '../art/town/cat.ts';
import { scaffold, wrapped } from '../art/town/site.ts';
import type { Part } from './skeleton.ts';

/** What stands on a plot of three by three tiles while a house is built, and what flies about in town. */

/** A work on its plot of three by three tiles; it is placed by the front corner. */
const onPlot = (picture: Picture): Part => ({ joint: [picture.width / 2, picture.height], picture });

const cloud = (fill: string, more = {}) =>
  [
    [34, 46, 26],
    [66, 36, 28],
    [82, 60, 23],
    [54, 70, 27],
    [28, 66, 20],
  ]
    .map(([x = 0, y = 0, r = 0]) => circle(x, y, r, fill, more))
    .join('');

const shade = path('M12 72Q40 86 72 82Q92 80 102 66Q100 84 80 82Q62 102 40 90Q18 92 12 72Z', '#eadcbc');

export const parts = {
  scaffold: onPlot(scaffold()),
  wrapped: onPlot(wrapped()),
  pan: { joint: [36, 60], picture: icon('cooking', 72) },
  butterfly: { joint: [26, 26], picture: icon('butterfly', 52) },
  note: { joint: [28, 28], picture: icon('musical-note', 56) },
  hammer: { joint: [84, 84], picture: picture(96, 96, emoji('hammer', 96)) },
  puff: {
    joint: [56, 52],
    picture: picture(112, 104, cloud('#fffaf0', outline(7, '#d8caa6')), cloud('#fffaf0'), shade),
  },
  spark: {
    joint: [32, 32],
    picture: picture(
      64,
      64,
      path('M32 4Q35 27 60 32Q35 37 32 60Q29 37 4 32Q29 27 32 4Z', color.goldLight, outline(4, '#d4922a')),
    ),
  },
  arrow: {
    joint: [60, 120],
    picture: picture(
      120,
      128,
      path('M60 6L114 62H84V120H36V62H6Z', color.jade, outline(6)),
      path('M60 20L86 48', 'none', outline(7, color.jadeLight)),
    ),
  },
  /** A new place to cook at. */
  stove: {
    joint: [110, 214],
    picture: picture(
      220,
      220,
      path('M24 118H196V206Q196 212 188 212H32Q24 212 24 206Z', '#f3c9a5', outline(6)),
      path('M14 96H206V122H14Z', color.brownLight, outline(6)),
      path('M78 212V168Q78 142 110 142Q142 142 142 168V212Z', '#5b3f20', outline(5)),
      at(74, 150, emoji('fire', 72)),
      at(46, -12, emoji('pot-of-food', 128)),
    ),
  },
  chest: {
    joint: [110, 132],
    picture: picture(
      220,
      138,
      path('M16 8H204V116Q204 130 190 130H30Q16 130 16 116Z', '#d59a5b', outline(6)),
      path('M22 50H198M22 90H198', 'none', outline(5, '#b57a41')),
      ...[50, 146].map((x) => box(x, 8, 24, 122, 0, color.gold, outline(5))),
      box(88, 14, 44, 44, 10, color.gold, outline(5)),
      line('M110 30V42', 8, color.brownDark),
    ),
  },
  lid: {
    joint: [16, 80],
    picture: picture(
      220,
      90,
      path('M10 82V56Q10 8 60 8H160Q210 8 210 56V82Z', '#e3ab6b', outline(6)),
      path('M16 50H204', 'none', outline(5, '#c58a4d')),
      ...[50, 146].map((x) => box(x, 8, 24, 74, 0, color.gold, outline(5))),
      line('M86 26H132', 6, '#ffffff66'),
    ),
  },
  /** A ring of light on the ground. */
  ring: {
    joint: [150, 78],
    picture: picture(300, 156, oval(150, 78, 138, 66, '#ffe9a0', { 'fill-opacity': 0.5, ...outline(9, color.gold) })),
  },
  clod: {
    joint: [28, 26],
    picture: picture(
      56,
      52,
      path('M8 34Q2 12 26 8Q50 4 50 28Q48 46 28 46Q12 46 8 34Z', '#a8794b', outline(4, color.brownDark)),
      line('M18 20Q24 14 32 16', 4, '#cfa06c'),
    ),
  },
  sprout: {
    joint: [60, 96],
    picture: picture(
      120,
      104,
      oval(60, 90, 50, 11, '#a8794b', outline(4, color.brownDark)),
      line('M60 88V44', 9, color.jadeDark),
      path('M60 52Q56 12 12 16Q14 54 60 52Z', color.jade, outline(5)),
      path('M60 46Q66 4 110 10Q108 50 60 46Z', color.jadeLight, outline(5)),
    ),
  },
  cat: {
    joint: [70, 76],
    picture: cat(5),
  },
  z: {
    joint: [22, 22],
    picture: picture(44, 44, line('M10 10H32L11 34H34', 13, color.white), line('M10 10H32L11 34H34', 7, '#5b8fb5')),
  },
} satisfies Record<string, Part>;
