import { at, box, circle, color, emoji, line, outline, type Picture, type Pictures, path, picture } from './draw.ts';
import { glyph } from './glyphs.ts';
import sweets, { board } from './sweets.ts';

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
const drop = (x: number, y: number, size: number) => circle(x, y, size, '#e8921f', outline(4, '#8f3d06'));

/** A board with dough on it that becomes a figure. */
const onBoard = (size: number, ...shapes: string[]): Picture =>
  picture(size, size, at(0, 0, board + shapes.join(''), size / 96));

const dough = '#fdeccd';

/** What the hands begin with. From the second picture on the work itself appears on it. */
const research = {
  sugar_1: slab(pour('M150 146A12 12 0 0 1 126 146A24 24 0 0 1 174 146A36 36 0 0 1 102 146'), drop(212, 188, 9)),
  sugar_2: slab(drop(44, 236, 9), drop(66, 252, 6), drop(254, 52, 8)),
  sugar_3: slab(),
  dough_1: onBoard(
    160,
    path('M14 80Q8 46 40 42Q78 34 84 62Q88 80 70 83H24Z', dough, outline(4)),
    line('M30 56Q38 50 48 51', 4, color.white),
  ),
  dough_2: onBoard(160),
  dough_3: onBoard(107),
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
