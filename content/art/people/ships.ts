import { at, circle, color, flat, inked, line, oval, type Picture, path, picture } from '../draw.ts';

/** What the sails show, about (0, 0). */
const signs = {
  heron:
    line('M-2 18V34M6 18V34', 4, color.brownDark) +
    path('M14 -30Q2 -38 -6 -28Q-10 -16 0 -8Q-22 -6 -30 16Q-8 26 10 16Q22 4 8 -10Q0 -18 4 -24Z', '#dfe9ee') +
    path('M12 -30L34 -26L12 -22Z', color.gold) +
    path('M-4 -32Q-18 -38 -24 -30', 'none') +
    path('M-22 12Q-6 14 2 2', 'none', { 'stroke-opacity': 0.5 }) +
    circle(6, -27, 2, color.brownDark, flat),
  carp:
    path('M-12 2Q-26 -6 -36 -20Q-32 0 -38 20Q-24 12 -12 2Z', color.redLight) +
    path('M-8 -10Q2 -30 18 -26L18 -12ZM0 14Q2 28 14 28L12 14Z', color.redLight) +
    path('M-18 2Q-4 -18 14 -16Q32 -12 36 2Q30 14 14 18Q-4 20 -18 2Z', color.red) +
    path('M16 -14q8 16 -2 31M-6 -4q6 6 0 12M4 -6q6 8 0 16', 'none', { 'stroke-width': 3, 'stroke-opacity': 0.6 }) +
    circle(26, -3, 3.2, color.brownDark, flat) +
    path('M34 6q6 2 6 8', 'none', { 'stroke-width': 3 }),
  lantern:
    path('M-14 -22H14Q34 0 14 22H-14Q-34 0 -14 -22Z', color.red) +
    path('M-5 -22Q-16 0 -5 22M5 -22Q16 0 5 22', 'none', { 'stroke-opacity': 0.6 }) +
    path('M-12 -28H12V-21H-12ZM-12 21H12V28H-12Z', color.goldLight) +
    line('M0 28V40M0 -28V-38', 4, color.gold),
};

/** One of the town's cargo ships in the measure of a portrait. Her sail shows her name. */
export const ship = (sail: string, sign: keyof typeof signs): Picture =>
  picture(
    233,
    300,
    inked(
      4,
      line('M112 30V210', 12, color.brown) + line('M112 30V210', 6, '#c98f52'),
      path('M112 24L146 34L112 46Z', color.red),
      path('M40 62Q112 42 196 66Q208 126 194 188Q112 172 32 188Q46 126 40 62Z', sail),
      path('M44 92Q116 76 200 96M45 124Q116 110 202 128M41 156Q112 142 200 160', 'none', {
        'stroke-width': 3,
        'stroke-opacity': 0.5,
      }),
      circle(118, 118, 45, color.cream),
      at(118, 118, signs[sign]),
      path('M14 206Q40 218 116 218Q190 218 222 196Q214 258 184 276H50Q22 256 14 206Z', '#b5763f'),
      path('M24 232Q116 250 214 226', 'none', { 'stroke-width': 4, 'stroke-opacity': 0.55 }),
      [70, 116, 162].map((x) => circle(x, 256, 8, color.goldLight)).join(''),
    ),
    oval(116, 274, 104, 6, '#5b3f2044'),
    path('M0 276Q20 264 40 276T80 276T120 276T160 276T200 276T240 276V300H0Z', '#7fbcd0'),
  );
