import { people } from '../skeletons/people.ts';
import { type Skeleton, still } from '../skeletons/skeleton.ts';
import { at, box, circle, color, emoji, icon, line, outline, oval, type Pictures, path, picture } from './draw.ts';
import { glyph } from './glyphs.ts';
import { lines } from './lettering.ts';
import { garland, ground, hills, houses, lantern, moon, pole, sky, stall } from './street.ts';

/** Larger than the design on every side, so that it also fills the screens of tablets and of long phones. */
const width = 1170;
const height = 1680;

const ink = '#4a3a2c';

/** A person on the street, by the place of the feet. */
function standing(person: Skeleton, x: number, y: number, size: number): string {
  const shadow = oval(x, y, 110 * size, 20 * size, '#2b2018', { 'fill-opacity': 0.3 });
  return shadow + at(x - (person.width * size) / 2, y - person.height * size, still(person).shapes, size);
}

/** The street without its people, and without the stall in the middle. */
const quiet = [
  sky(width, 1000),
  hills(width, 880),
  houses(width, 1090),
  ground(width, 1090, 590),
  pole(318, 590, 1120),
  pole(852, 590, 1120),
  garland([-120, 590], [318, 590], 60, 4),
  garland([318, 590], [852, 590], 90, 5),
  garland([852, 590], [1290, 590], 60, 4),
  stall(150, 1130, '#5ead83', 'dango', ['rice-ball', 'dumpling', 'bubble-tea'], 0.9),
  stall(1020, 1130, '#e0604a', 'oden', ['fried-shrimp', 'takeout-box', 'dango'], 0.9),
];

const street = picture(
  width,
  height,
  ...quiet,
  moon(862, 172, 50),
  stall(585, 1180, '#e0604a', 'steaming-bowl', ['dumpling', 'pot-of-food', 'steaming-bowl'], 1.1),
  standing(people.cook, 872, 1236, 0.46),
  // Where no button of the server page covers them.
  standing(people.girl, 374, 1184, 0.46),
  standing(people.boy, 296, 1214, 0.44),
  at(286, 1276, emoji('cat', 50)),
);

/** The street goes on beside the stage of a phone that lies on its side. */
const further = [
  ...quiet,
  stall(585, 1150, '#f2b14a', 'bubble-tea', ['cup-with-straw', 'soft-ice-cream', 'bubble-tea'], 1),
];

/** Wooden boards above and below the stage, for screens that even the street does not fill. */
const boards = (wide: number, high: number, step: number) =>
  picture(
    wide,
    high,
    box(0, 0, wide, high, 0, '#8a6238'),
    ...Array.from({ length: Math.ceil(high / step) }, (_, i) => line(`M0 ${i * step}H${wide}`, 4, '#74502c')),
  );

/** The sign of the game, hung between lanterns under a small roof. Its name lies on the free board. */
function sign(board: number) {
  const middle = 128 + board / 2;
  const right = 2 * middle;
  return picture(
    right,
    300,
    lantern(84, 96, 1.1),
    lantern(right - 84, 96, 1.1),
    line(`M60 96H${right - 60}`, 10, color.brownDark),
    box(128, 92, board, 170, 30, color.brownLight, outline(8, color.brownDark)),
    box(146, 110, board - 36, 134, 20, color.red, outline(4, color.brownDark)),
    path(
      `M100 104Q144 92 176 44H${right - 176}Q${right - 144} 92 ${right - 100} 104Z`,
      color.jade,
      outline(8, color.brownDark),
    ),
    path(`M190 58H${right - 190}`, 'none', outline(6, color.jadeLight)),
    at(middle, 0, line('M-84 100L-70 62M-38 100L-32 62M38 100L32 62M84 100L70 62', 4, color.jadeDark)),
    circle(middle, 52, 46, color.cream, outline(8, color.brownDark)),
    at(middle - 34, 18, emoji('steaming-bowl', 68)),
  );
}

/** The makers' two signs: paper lanterns that say for which senses the town is. */
const maker = (sense: 'eye' | 'ear', fill: string) =>
  picture(
    240,
    240,
    circle(120, 120, 118, '#ffd98a', { 'fill-opacity': 0.18 }),
    line('M120 0V34', 5, ink),
    line('M120 204V236M104 204V226M136 204V226', 6, '#e0a43a'),
    oval(120, 120, 106, 84, fill, outline(7, ink)),
    path('M76 44Q34 120 76 196M164 44Q206 120 164 196', 'none', outline(4, '#00000038')),
    oval(120, 120, 66, 62, '#fff3cf', outline(5, ink)),
    box(84, 26, 72, 20, 9, color.gold, outline(6, ink)),
    box(84, 194, 72, 20, 9, color.gold, outline(6, ink)),
    at(74, 74, glyph(sense, 92, ink)),
  );

export default {
  'load/UI_wjm_panel_hb.png': street,
  // Half the size is enough there.
  'load/UI_wjm_panel_jz.png': picture(width / 2, height / 2, at(0, 0, further.join(''), 0.5)),
  'load/UI_wjm_panel_yw.png': boards(1170, 96, 48),
  'load/UI_qd_panel_gslogo.png': maker('eye', color.red),
  'load/UI_qd_panel_gslogo2.png': maker('ear', color.jade),
  'load/logo.png': sign(452),
  'name/china.png': picture(420, 112, lines.china),
  'name/tc.png': picture(420, 112, lines.tc),
  'name/english.png': picture(420, 112, lines.english),
  // Runs ahead of the bar.
  'load/bowl.png': icon('steaming-bowl', 72),
  'load/hourglass.png': icon('hourglass-not-done'),
} satisfies Pictures;
