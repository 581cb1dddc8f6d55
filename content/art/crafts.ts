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
import { glyph } from './glyphs.ts';
import sweets from './sweets.ts';

/** What a craftsman makes, drawn large or small. */
const made = (name: string, size: number) => at(0, 0, sweets[`item/${name}.png`]?.shapes ?? '', size / 96);

/** A marble slab with a picture of sugar on it that grows stroke by stroke. */
const slab = (...shapes: string[]) =>
  picture(
    300,
    300,
    box(8, 14, 284, 280, 30, '#a9b3b0', outline(6)),
    box(8, 8, 284, 274, 30, '#eef1ec', outline(6)),
    line('M40 60Q120 30 150 90T270 100M30 220Q90 190 140 240', 5, '#d5dcd6'),
    ...shapes,
  );

const pour = (d: string, width = 16) =>
  line(d, width + 6, '#8f3d06') + line(d, width, '#e8921f') + line(d, width / 4, '#ffd272');
const rabbit = 'M92 150Q80 96 118 92Q104 40 124 40Q138 44 136 90Q150 40 168 46Q178 60 156 100Q176 112 172 140';
const body = 'Q232 158 226 216Q220 248 170 248H110Q84 246 90 222Q96 200 116 196Q88 182 92 150Z';

/** A lump of dough that becomes a figure, on its board. */
const lump = (size: number, ...shapes: string[]): Picture =>
  picture(
    size,
    size,
    at(
      0,
      0,
      oval(48, 86, 40, 9, '#8a6238', outline(3, color.brownDark)) + oval(48, 83, 36, 6, '#c79a63') + shapes.join(''),
      size / 96,
    ),
  );

const dough = '#fdeccd';

const research = {
  sugar_1: slab(pour('M92 150Q80 96 118 92'), circle(150, 170, 11, '#e8921f', outline(4, '#8f3d06'))),
  sugar_2: slab(pour(rabbit)),
  sugar_3: slab(
    path(rabbit + body, '#ffc04a', outline(20, '#8f3d06')),
    path(rabbit + body, '#ffc04a', outline(12, '#e8921f')),
    circle(122, 138, 8, '#8f3d06'),
    line('M180 214Q196 196 190 176', 7, '#e8921f'),
  ),
  dough_1: lump(
    160,
    path('M14 80Q8 46 40 42Q78 34 84 62Q88 80 70 83H24Z', dough, outline(4)),
    line('M30 56Q38 50 48 51', 4, color.white),
  ),
  dough_2: lump(
    160,
    path('M22 82Q14 52 34 46Q26 16 48 16Q70 16 62 46Q82 52 74 82Z', dough, outline(4)),
    line('M34 47Q48 54 62 47', 4, '#d9b27a'),
  ),
  dough_3: lump(110, at(7, 1, at(0, 0, emoji('panda', 82)))),
  hand: picture(112, 112, emoji('backhand-index-pointing-up', 112)),
  // Pressed onto a work: the maker's own, and one for the playful ones.
  seal: picture(
    90,
    90,
    box(5, 5, 80, 80, 14, '#c9402f'),
    box(13, 13, 64, 64, 8, 'none', outline(4, color.cream)),
    at(24, 23, glyph('lollipop', 43, color.cream)),
  ),
  seal_fun: picture(
    110,
    110,
    circle(55, 55, 50, '#c9402f'),
    circle(55, 55, 41, 'none', outline(4, color.cream)),
    at(24, 25, emoji('star-struck', 62)),
  ),
};

/** The two crafts: their sign, and what a new player chooses between. */
const choice = (fill: string, light: string, ...shapes: string[]) =>
  picture(
    300,
    360,
    box(6, 6, 288, 348, 36, fill, outline(8)),
    box(22, 22, 256, 316, 24, light),
    circle(150, 160, 104, color.white, { 'fill-opacity': 0.6 }),
    ...shapes,
  );

const crafts = {
  sugar_painter: picture(64, 64, made('sugar_rabbit', 64)),
  dough_sculptor: picture(64, 64, made('dough_panda', 64)),
  sugar_painter_card: choice(
    '#e8a23c',
    '#fdeec6',
    at(26, 196, made('sugar_butterfly', 116)),
    at(158, 196, made('sugar_fish', 116)),
    at(60, 36, made('sugar_dragon', 180)),
  ),
  dough_sculptor_card: choice(
    '#e58aa0',
    '#fdebe6',
    at(30, 206, made('dough_frog', 108)),
    at(162, 206, made('dough_baby_chick', 108)),
    at(60, 34, made('dough_unicorn', 180)),
  ),
};

const faces = {
  face_happy: 'smiling-face-with-heart-eyes',
  face_calm: 'slightly-smiling-face',
  face_sad: 'confounded-face',
};

const hints = {
  crack_eggs: picture(96, 96, at(2, 2, emoji('egg', 60)), at(40, 34, emoji('backhand-index-pointing-up', 56))),
  flip: picture(
    96,
    96,
    at(14, 34, emoji('pancakes', 62)),
    line('M16 34Q30 6 66 18', 9, color.brown),
    line('M16 34Q30 6 66 18', 4, color.gold),
    path('M60 6L82 24L56 32Z', color.gold, outline(4)),
  ),
  ...Object.fromEntries(Object.entries(faces).map(([name, face]) => [name, picture(96, 96, emoji(face, 96))])),
};

export default Object.fromEntries(
  Object.entries({ ...research, ...crafts, ...hints }).map(([name, drawn]) => [`craft/${name}.png`, drawn]),
) satisfies Pictures;
