import { at, circle, color, flat, line, outline, path } from '../draw.ts';
import { cloth, type Person } from './person.ts';

const shine = (d: string) => path(d, 'none', outline(6, '#ffffff55'));
const fold = { 'stroke-width': 4, 'stroke-opacity': 0.45 };

const toque = () =>
  path(
    'M-66 -142Q-100 -158 -82 -184Q-66 -204 -40 -194Q-20 -222 14 -206Q52 -216 70 -190Q96 -168 64 -142Z',
    color.white,
  ) +
  path('M-68 -146Q0 -164 68 -146L65 -116Q0 -134 -65 -116Z', color.white) +
  path('M-22 -166Q-24 -180 -20 -188M26 -166Q30 -180 26 -188', 'none', fold);

/** The wide hat of fields and river, woven to a point. */
const straw = () =>
  path('M-136 -104Q-70 -146 0 -222Q70 -146 136 -104Q0 -68 -136 -104Z', '#eccb7f') +
  path(
    'M-92 -112Q-30 -150 0 -216M-34 -96Q-10 -150 0 -216M34 -96Q10 -150 0 -216M92 -112Q30 -150 0 -216M-84 -142Q0 -116 84 -142M-48 -176Q0 -160 48 -176',
    'none',
    { 'stroke-width': 3.5, 'stroke-opacity': 0.4 },
  );

/** A sun hat with a ribbon. */
const brim = (fill: string) =>
  path('M-70 -122Q-76 -196 -20 -192Q0 -184 20 -192Q76 -196 70 -122Z', '#eccb7f') +
  path('M-74 -128Q0 -152 74 -128L76 -110Q0 -134 -76 -110Z', fill) +
  path('M-132 -96Q-100 -124 -72 -118Q0 -140 72 -118Q100 -124 132 -96Q70 -104 0 -112Q-70 -104 -132 -96Z', '#eccb7f');

const kerchief = (fill: string) =>
  path('M72 -128Q112 -128 118 -96Q92 -96 70 -110Z', fill) +
  path('M-84 -92Q-100 -180 0 -182Q100 -180 84 -92Q40 -136 0 -136Q-40 -136 -84 -92Z', fill) +
  [
    [-56, -138],
    [-24, -160],
    [14, -156],
    [50, -144],
  ]
    .map(([x = 0, y = 0]) => circle(x, y, 6, '#ffffffaa', flat))
    .join('');

/** A band against the heat of the stove, knotted at the side. */
const band = (fill: string) =>
  path('M-82 -116Q-124 -128 -134 -96Q-112 -98 -102 -84Q-92 -98 -78 -104Z', fill) +
  path('M-84 -106Q-84 -132 -74 -144Q0 -168 74 -144Q84 -132 84 -106Q0 -136 -84 -106Z', fill) +
  shine('M-52 -138Q-30 -146 -8 -147');

const cap = (fill: string) =>
  path('M-82 -122Q-112 -184 0 -196Q112 -184 82 -122Q0 -146 -82 -122Z', fill) +
  path('M-82 -122Q0 -150 82 -122L80 -104Q0 -132 -80 -104Z', color.brownDark) +
  path('M-58 -116Q20 -138 88 -108Q104 -92 86 -88Q20 -112 -58 -116Z', '#4d3a33') +
  circle(14, -152, 14, color.goldLight) +
  shine('M-66 -158Q-46 -176 -20 -180');

const beret = (fill: string) =>
  path('M-78 -122Q-128 -148 -84 -184Q-20 -214 66 -184Q116 -162 82 -122Q0 -146 -78 -122Z', fill) +
  path('M8 -196q4 -10 2 -14', 'none') +
  path('M-78 -122Q0 -148 82 -122L80 -110Q0 -134 -76 -110Z', fill) +
  shine('M-72 -168Q-46 -186 -20 -188');

const flower = (x: number, y: number, size: number, fill: string) =>
  [0, 72, 144, 216, 288]
    .map((turn) => at(x, y, circle(0, -size * 0.62, size * 0.52, fill, { 'stroke-width': 3 }), 1, turn))
    .join('') + circle(x, y, size * 0.34, color.gold, flat);

const blossoms = (fill: string) =>
  flower(-62, -146, 21, fill) + flower(-84, -116, 15, fill) + flower(-32, -166, 15, fill);

const pin = () =>
  line('M-58 -196L52 -184', 7, color.brownDark) +
  line('M-56 -196L50 -184', 3, color.goldLight) +
  circle(56, -184, 8, color.jadeLight, { 'stroke-width': 3 });

export function hat({ hat: kind, hatColor = 'red' }: Person): string {
  const all = { toque, straw, kerchief, band, cap, beret, blossoms, pin, brim };
  return kind ? all[kind](cloth[hatColor]) : '';
}
