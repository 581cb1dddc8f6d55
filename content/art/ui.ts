import { box, circle, color, line, outline, type Picture, type Pictures, path, picture } from './draw.ts';

/**
 * Corners of every stretchable plate in this file, in pixels from its edges. Prefabs slice the plates here.
 * Bars, which are lower than two corners, have `barCorner`.
 */
export const corner = 30;
export const barCorner = 14;

/** The rims of the interface: as dark as those of the title picture, so that plates stand out from the evening sky. */
const ink = '#543821';

/** The evening sky from above, one row of pixels each, which the graphics card blends into each other. */
const dusk = ['#7f9cc4', '#7f9cc4', '#93a0c8', '#a9a3cb', '#c3a8c6', '#dcaebf', '#eab4b3', '#eab4b3'];

/** A plate with a round rim; the band of light along its top gives it body. */
const plate = (fill: string, light: string, stroke: string = ink, rim = 4): Picture =>
  picture(
    72,
    72,
    box(rim / 2, rim / 2, 72 - rim, 72 - rim, 24 - rim / 2, fill, outline(rim, stroke)),
    path(`M24 ${rim + 5}H48`, 'none', outline(5, light)),
  );

/** A plate that lies on a page like a card: one sees its lower edge. */
const card = (fill: string, edge: string, stroke: string, rim = 4): Picture =>
  picture(
    72,
    72,
    box(rim / 2, 8, 72 - rim, 64 - rim / 2, 24 - rim / 2, edge, outline(rim, stroke)),
    box(rim / 2, rim / 2, 72 - rim, 66 - rim, 24 - rim / 2, fill, outline(rim, stroke)),
    path(`M24 ${rim + 5}H48`, 'none', outline(5, color.white)),
  );

/** The same plate with a thin frame, whose corners are cut out. */
const framed = ({ width, height, shapes }: Picture): Picture =>
  picture(
    width,
    height,
    shapes,
    path(
      'M22 11H50A11 11 0 0 0 61 22V43A11 11 0 0 0 50 54H22A11 11 0 0 0 11 43V22A11 11 0 0 0 22 11Z',
      'none',
      outline(2.5, '#e6c08a'),
    ),
  );

/** A button stands on a darker edge; pressed, it has sunk into it. */
function button(fill: string, light: string, edge: string, pressed = false): Picture {
  const top = pressed ? 8 : 2;
  return picture(
    80,
    80,
    box(2, 10, 76, 68, 26, edge, outline(4, ink)),
    box(2, top, 76, 66, 26, fill, outline(4, ink)),
    path(`M28 ${top + 8}H52`, 'none', outline(5, light)),
  );
}

const buttons: Record<string, [fill: string, light: string, edge: string]> = {
  jade: [color.green, '#62ad88', '#1a5038'],
  cream: [color.butter, '#fff6dc', '#d9a765'],
  gold: [color.gold, color.goldLight, '#c98a1e'],
  brown: [color.brownLight, '#c09a6a', color.brownDark],
};

/** A round button for one sign. */
const round = (fill: string, light: string, edge: string, sign = ''): Picture =>
  picture(
    80,
    80,
    circle(40, 43, 35, edge, outline(4, ink)),
    circle(40, 37, 35, fill, outline(4, ink)),
    path('M25 16Q32 10 42 10', 'none', outline(5, light)),
    sign,
  );

const pen = (d: string, width = 8, stroke: string = color.cream) => line(d, width, stroke);
const onJade = (sign: string) => round(color.jade, color.jadeLight, color.jadeDark, sign);
const onCream = (sign: string) => round(color.cream, color.white, '#dcc98f', sign);
const brown = (d: string, width = 7) => pen(d, width, color.brown);

const speaker =
  path('M18 32h9l13-11v34L27 44h-9z', color.brown, outline(4)) + path('M18 32h9l13-11v34L27 44h-9z', color.brown);

/** Signs of 48 × 48 to stand beside a text or upon another picture. */
const sign = (...shapes: string[]) => picture(48, 48, ...shapes);

export const star = 'M24 5l5.9 12 13.2 1.9-9.6 9.3 2.3 13.1L24 35.1l-11.8 6.2 2.3-13.1-9.6-9.3L18.1 17z';
const heart = 'M24 42C8 31 4 23 5 16 6 8 17 4 24 13 31 4 42 8 43 16c1 7-3 15-19 26z';

/** A bar of any length: the trough, or what fills it. Its line of light touches the rim, so that it crosses no words. */
const bar = (fill: string, light: string, stroke: string) =>
  picture(48, 32, box(2, 2, 44, 28, 14, fill, outline(3, stroke)), path('M15 5H33', 'none', outline(3, light)));

const pictures: Record<string, Picture> = {
  // Plates for panels, dialogs, cells and titles.
  panel: card(color.cream, '#dcb078', ink),
  // A box in front of all else has a frame like a menu.
  panel_box: framed(card(color.cream, '#dcb078', ink)),
  panel_inset: plate(color.sand, '#fff8e0', '#c39a68', 3),
  panel_wood: plate('#dba063', '#f0c18b'),
  panel_jade: plate(color.pine, '#4f917c'),
  panel_brown: plate(color.brownLight, '#b98f5e', color.brownDark),
  cell: card('#fffaec', '#e6c594', '#a07647', 3),
  // Its thick rim tells it from the others without any colour.
  cell_selected: plate('#e6f5ea', color.white, color.jade, 8),
  // What waits to be taken. Its thick rim tells it without any colour, too.
  cell_due: plate('#fff0bd', color.white, color.gold, 8),
  toast: picture(72, 72, box(0, 0, 72, 72, 30, color.brownDark, { 'fill-opacity': 0.88 })),
  notice: picture(72, 72, box(0, 0, 72, 72, 30, color.brownDark)),
  shade: picture(8, 8, box(0, 0, 8, 8, 0, '#10243f', { 'fill-opacity': 0.78 })),
  // Behind staff who are absent.
  dusk: picture(8, dusk.length, ...dusk.map((fill, y) => box(0, y, 8, 1, 0, fill))),
  field: plate(color.white, '#f1ead2', color.brownLight),
  bubble: picture(
    96,
    96,
    path('M24 3H72Q93 3 93 24V54Q93 75 72 75H58L48 91L38 75H24Q3 75 3 54V24Q3 3 24 3Z', color.cream, outline(4)),
    path('M26 11H70', 'none', outline(5, color.white)),
  ),
  title: picture(
    144,
    72,
    box(4, 8, 136, 60, 18, '#7c4f2a', outline(5, ink)),
    box(4, 3, 136, 60, 18, '#b98048', outline(5, ink)),
    path('M24 8H120', 'none', outline(3, '#dcae74')),
    box(15, 12, 114, 42, 11, '#c2452f', outline(4, '#6e2618')),
    path('M28 18H116', 'none', outline(4, '#e57c5e')),
  ),

  // Bars and a slider.
  bar: bar('#fff9e6', '#e8d7ab', color.brown),
  // What a bar has yet to fill lies in the shade of its rim, unlike a field for words.
  groove: bar('#eed7ad', '#cfae78', color.brown),
  bar_jade: bar(color.jade, color.jadeLight, color.jadeDark),
  bar_gold: bar(color.gold, color.goldLight, '#c98a1e'),
  // Behind the count of a thing: no line of light, which would cross the digits.
  tag: picture(40, 34, box(1.5, 1.5, 37, 31, 13, '#fffdf0', outline(2))),
  slider_thumb: round(color.cream, color.white, '#dcc98f', circle(40, 38, 13, color.jade)),

  // Round buttons.
  round_jade: onJade(''),
  round_cream: onCream(''),
  back: onJade(pen('M46 20L28 38L46 56', 9)),
  home: onJade(
    path('M19 38L40 20L61 38V40H55V55H25V40H19Z', color.cream, outline(4, color.cream)) +
      box(35, 43, 10, 13, 4, color.jadeDark),
  ),
  close: onCream(brown('M28 26L52 50M52 26L28 50', 8)),
  help: onCream(brown('M30 29Q31 19 41 19Q51 20 50 29Q49 35 40 39V43', 7) + circle(40, 55, 4.5, color.brown)),
  plus: onJade(pen('M40 22V54M24 38H56', 9)),
  minus: onJade(pen('M24 38H56', 9)),
  previous: onCream(brown('M46 22L30 38L46 54', 8)),
  next: onCream(brown('M34 22L50 38L34 54', 8)),
  refresh: onCream(brown('M51 27A16 16 0 1 0 56 39', 7) + path('M45 31H57V18Z', color.brown, outline(3))),
  search: onCream(circle(36, 34, 13, 'none', outline(7)) + brown('M46 44L56 54', 8)),
  sound_on: onCream(speaker + brown('M47 31Q52 38 47 45M54 25Q63 38 54 51', 5)),

  // Signs.
  dot: picture(30, 30, circle(15, 15, 12, color.focus, outline(4, color.white))),
  dot_quiet: picture(
    34,
    36,
    path('M17 6L29 19H22V30H12V19H5Z', color.white, outline(10, color.white)),
    path('M17 6L29 19H22V30H12V19H5Z', color.jade, outline(3, color.jadeDark)),
  ),
  check: sign(circle(24, 24, 20, color.jade, outline()), line('M14 25L21 32L34 17', 6, color.white)),
  cross: sign(circle(24, 24, 20, color.red, outline()), line('M17 17L31 31M31 17L17 31', 6, color.white)),
  lock: sign(
    line('M15 22V15Q15 7 24 7Q33 7 33 15V22', 9, color.brown),
    line('M15 22V15Q15 7 24 7Q33 7 33 15V22', 4, color.grayLight),
    box(8, 21, 32, 23, 8, color.gold, outline()),
    circle(24, 31, 3.5, color.brown),
    line('M24 32V37', 3, color.brown),
  ),
  clock: sign(circle(24, 24, 20, color.white, outline(4, color.jade)), line('M24 13V24L31 29', 4, color.brown)),
  arrow_up: sign(path('M24 5L42 24H32V42H16V24H6Z', color.jade, outline())),
  arrow_down: sign(path('M24 43L42 24H32V6H16V24H6Z', color.red, outline())),
  star: sign(path(star, color.gold, outline()), line('M17 21L22 20', 3, color.goldLight)),
  star_empty: sign(path(star, '#fffef2', outline())),
  heart: sign(path(heart, color.red, outline()), line('M12 16Q13 12 17 12', 4, color.redLight)),
  heart_empty: sign(path(heart, '#e2d1a0', outline())),
};

// What can't be pressed lies flat on its plate, and is darker than what can.
pictures.button_off = picture(80, 80, box(2, 2, 76, 68, 26, '#f3e8cf', outline(3, '#a8946c')));

for (const [name, [fill, light, edge]] of Object.entries(buttons)) {
  pictures[`button_${name}`] = button(fill, light, edge);
  pictures[`button_${name}_pressed`] = button(fill, light, edge, true);
}

export default Object.fromEntries(
  Object.entries(pictures).map(([name, one]) => [`kit/${name}.png`, one]),
) satisfies Pictures;
