import { at, box, circle, color, emoji, line, outline, oval, type Pictures, path, picture } from './draw.ts';
import { star } from './ui.ts';

/** The pan of the first day, seen from above, and all that goes into it. Round things of 380 pixels lie in its middle, at (250, 250). */

const size = 380;
const middle = size / 2;
const rim = outline(6);

/** The same scattered places every time. */
const strewn = (count: number, reach: number, one: (x: number, y: number, i: number) => string) =>
  Array.from({ length: count }, (_, i) => {
    const [far, turn] = [reach * Math.sqrt((i + 0.5) / count), i * 2.4];
    return one(Math.round(middle + far * Math.cos(turn)), Math.round(middle + far * Math.sin(turn)), i);
  }).join('');

/** A round of batter; its edge is never quite even. */
const point = (turn: number) => {
  const far = 182 + 1.5 * Math.sin(3 * turn) + 2 * Math.sin(8 * turn + 1);
  return `${Math.round(middle + far * Math.cos(turn))} ${Math.round(middle + far * Math.sin(turn))}`;
};
const around = (share: number) =>
  Array.from({ length: 61 }, (_, i) => point(Math.PI * (1 + (share * i) / 60))).join('L');
const edge = `M${around(2)}Z`;
const batter = (fill: string, stroke: string) => path(edge, fill, outline(6, stroke));

const pan = picture(
  600,
  500,
  box(440, 222, 150, 56, 26, color.brown, rim),
  line('M486 250H566', 9, color.brownLight),
  circle(250, 250, 240, '#4c4a4a', rim),
  circle(250, 250, 206, '#625f5e', outline(5, '#3b3939')),
  line('M92 190Q120 108 204 82', 10, '#8b8785'),
);

const oil = picture(
  size,
  size,
  path('M80 120Q140 50 230 76Q330 96 316 190Q330 300 210 304Q90 320 70 220Q58 160 80 120Z', '#f5c94e', {
    'fill-opacity': 0.55,
  }),
  line('M112 140Q146 104 200 104', 11, '#fff3c4'),
  ...[
    [300, 92, 17],
    [84, 290, 13],
    [292, 300, 20],
  ].map(([x = 0, y = 0, r = 0]) => circle(x, y, r, '#f5c94e', { 'fill-opacity': 0.6 })),
);

const egg = strewn(5, 110, (x, y, i) =>
  at(
    x,
    y,
    path('M-50 -8Q-44 -44 4 -40Q54 -38 52 4Q48 42 0 40Q-52 38 -50 -8Z', i % 2 ? '#ffd65c' : '#ffc83a'),
    1.25,
    i * 50,
  ),
);

const onion = strewn(34, 158, (x, y, i) =>
  i % 4 === 3
    ? at(x, y, oval(0, 0, 5, 3, '#fff6dc', outline(2, '#d3b26a')), 1, i * 40)
    : circle(x, y, 8, 'none', outline(8.5, '#3f8a4a')) + circle(x, y, 8, 'none', outline(4.5, '#8fd07a')),
);

const browned = strewn(22, 160, (x, y, i) =>
  oval(x, y, 12 + (i % 3) * 5, 8 + (i % 2) * 5, '#d9954a', { 'fill-opacity': 0.5 }),
);

const stick = (y: number) =>
  box(8, y, 284, 48, 24, '#e0a048', rim) + line(`M34 ${y + 14}H120M150 ${y + 14}H250`, 7, '#f7cf85');

const things = {
  pan,
  oil,
  wafer: picture(size, size, batter('#fff3d2', '#dcb877'), line('M70 130Q100 76 160 58', 9, '#ffffff')),
  wafer_egg: picture(size, size, batter('#ffe694', '#d9a43c'), egg, line('M70 130Q100 76 160 58', 9, '#fff7d6')),
  onion: picture(size, size, onion),
  /** The baked side, light enough to be coloured by the screen. */
  back: picture(size, size, batter('#fbe3b0', '#c98f45'), browned),
  half: picture(
    size,
    196,
    path(`M${around(1)}Z`, '#f6d493', outline(6, '#c98f45')),
    line('M62 120Q100 62 160 48', 9, '#fdeec6'),
  ),
  dough: picture(
    150,
    130,
    path('M16 74Q10 24 70 18Q132 10 136 66Q140 114 76 114Q20 116 16 74Z', '#fff3d2', outline(6, '#dcb877')),
    line('M40 56Q52 38 78 36', 8, color.white),
  ),
  dough_stick: picture(300, 110, stick(8), stick(50)),
  crisp: picture(
    260,
    170,
    path('M14 18Q70 4 130 14Q200 4 246 20Q256 84 244 150Q190 164 130 156Q64 166 14 150Q4 84 14 18Z', '#f0b95a', rim),
    ...[
      [60, 52, 16],
      [116, 40, 11],
      [184, 58, 18],
      [86, 108, 20],
      [150, 104, 13],
      [206, 116, 12],
    ].map(([x = 0, y = 0, r = 0]) => circle(x, y, r, '#fbd78c', outline(4, '#d18f35'))),
  ),
  /** It sweeps round the middle of the pan, which lies under its left end. */
  spreader: picture(
    200,
    60,
    line('M16 30H184', 22, color.brown),
    line('M16 30H184', 11, '#e8c48e'),
    circle(24, 30, 18, color.brownLight, outline(5)),
  ),
  oil_brush: picture(
    80,
    190,
    line('M40 14V104', 20, color.brown),
    line('M40 14V104', 9, '#e0b57c'),
    box(16, 98, 48, 28, 7, '#a9b7bd', outline(5)),
    path('M18 126H62L68 178Q54 172 48 184Q40 172 32 184Q24 172 12 178Z', '#f7dfa4', outline(5)),
  ),
  bottle: picture(
    90,
    190,
    path('M34 34H56V62Q80 76 80 104V168Q80 182 66 182H24Q10 182 10 168V104Q10 76 34 62Z', '#f5c94e', outline(5)),
    box(30, 10, 30, 28, 7, color.red, outline(5)),
    box(12, 112, 66, 44, 4, color.cream, outline(4)),
    at(27, 116, emoji('herb', 36)),
    line('M24 90Q28 80 38 76', 6, '#fff3c4'),
  ),
  /** The pancake to take away, folded into a paper pocket. */
  packed: picture(
    220,
    280,
    at(
      110,
      140,
      box(-52, -124, 46, 120, 20, '#e0a048', rim) +
        path('M-12 -108Q0 -134 16 -116Q34 -136 46 -108V0H-12Z', '#8fd07a', outline(5, '#3f8a4a')) +
        path('M-74 -88Q-40 -104 0 -88Q40 -72 74 -88V40H-74Z', '#f6d493', outline(6, '#c98f45')) +
        oval(-40, -66, 13, 7, '#d9954a', { 'fill-opacity': 0.6 }) +
        oval(30, -62, 15, 7, '#d9954a', { 'fill-opacity': 0.6 }) +
        path('M-82 -50L82 -22V104Q82 122 64 122H-64Q-82 122 -82 104Z', color.cream, rim) +
        path('M-79 14H79V48H-79Z', color.red) +
        line('M-79 14H79M-79 48H79', 4, color.brown),
      1,
      8,
    ),
  ),
  fire: picture(120, 120, emoji('fire', 120)),
  /** What a day has brought, larger than stars are elsewhere. */
  star: picture(180, 180, at(0, 0, path(star, color.gold, outline()) + line('M17 21L22 20', 3, color.goldLight), 3.75)),
  star_empty: picture(180, 180, at(0, 0, path(star, color.brownDark, outline(3, color.brownLight)), 3.75)),
};

export default Object.fromEntries(
  Object.entries(things).map(([name, drawn]) => [`game/pancake/${name}.png`, drawn]),
) satisfies Pictures;
