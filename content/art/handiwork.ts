import {
  at,
  box,
  circle,
  color,
  line,
  outline,
  oval,
  type Picture,
  type Pictures,
  path,
  picture,
  shape,
} from './draw.ts';

/** What comes into being under quick hands: a pressed sugar flower and a snipped dough hedgehog, in three steps each. */

const size = 420;
const middle = size / 2;
const amber = { fill: '#f2a33a', light: '#ffcf73', edge: '#c9741a' };
const rim = outline(7);

/** On a marble slab or a wooden board. */
const onSlab = (...shapes: string[]) =>
  picture(
    size,
    size,
    box(10, 24, size - 20, size - 34, 56, '#c3cac0', rim),
    box(10, 8, size - 20, size - 34, 56, '#f0f3ec', rim),
    line('M70 60Q120 90 96 140M330 330Q300 300 340 270', 5, '#dbe1d7'),
    ...shapes,
  );

const onBoard = (...shapes: string[]) =>
  picture(
    size,
    size,
    box(10, 24, size - 20, size - 34, 56, '#a87440', rim),
    box(10, 8, size - 20, size - 34, 56, '#d5a265', rim),
    line('M40 66H130M300 66H380M40 350H110M270 350H380', 5, '#bf8a4f'),
    ...shapes,
  );

const round = (count: number, one: (i: number) => string, start = 0) =>
  Array.from({ length: count }, (_, i) =>
    shape('g', { transform: `rotate(${start + (i * 360) / count})` }, one(i)),
  ).join('');

/** What is to be made, before it is. */
const scored = (stroke: string, shapes: string) =>
  shape('g', { ...outline(6, stroke), 'stroke-dasharray': '13 11' }, shapes);

const petal = path(
  'M0 -34Q-50 -78 -34 -122Q-18 -146 0 -132Q18 -146 34 -122Q50 -78 0 -34Z',
  amber.fill,
  outline(9, amber.edge),
);
const vein = line('M0 -56V-104M-4 -80L-16 -96M4 -80L16 -96', 7, amber.edge);
const heart = circle(0, 0, 38, amber.light, outline(9, amber.edge)) + round(8, () => circle(0, -20, 4.5, amber.edge));

/** The flower is scored into the sugar, for the hands to follow. */
const drop = at(
  middle,
  middle - 6,
  path(
    'M0 -152Q83 -166 131 -100Q178 -24 140 64Q107 147 7 152Q-98 154 -138 78Q-173 -5 -133 -83Q-88 -152 0 -152Z',
    amber.fill,
    outline(9, amber.edge),
  ) +
    line('M-118 -64Q-96 -112 -50 -132', 12, amber.light) +
    scored(
      '#ffe3a3',
      round(6, () => path('M0 -34Q-56 -82 -34 -112Q0 -140 34 -112Q56 -82 0 -34Z', 'none')) + circle(0, 0, 30, 'none'),
    ),
);

const half = at(
  middle,
  middle - 6,
  circle(0, 0, 122, amber.fill, outline(9, amber.edge)) +
    round(6, () => line('M0 -40Q-44 -76 -28 -112M0 -40Q44 -76 28 -112', 8, amber.edge)) +
    circle(0, 0, 36, amber.light, outline(9, amber.edge)) +
    line('M-84 -50Q-64 -84 -30 -96', 12, amber.light),
);

const shine = [
  [-136, -118, 1],
  [140, -96, 0.8],
  [120, 128, 1],
]
  .map(([x = 0, y = 0, scale = 1]) =>
    at(
      middle + x,
      middle - 6 + y,
      path('M0 -32Q3 -3 32 0Q3 3 0 32Q-3 3 -32 0Q-3 -3 0 -32Z', color.white, outline(4, color.gold)),
      scale,
    ),
  )
  .join('');

const flower = at(middle, middle - 6, round(6, () => petal + vein) + heart) + shine;

const dough = { fill: '#fbd9b0', edge: '#b97f4a', dark: '#b07a4c' };

const ball = (fill: string) =>
  path('M60 250Q52 120 196 112Q340 104 362 236Q372 318 210 320Q66 322 60 250Z', fill, rim) +
  line('M104 190Q130 146 186 138', 12, '#ffffff77');

const cheek = 'M72 274Q34 262 30 242Q40 224 66 222Q84 178 122 180Q152 214 138 296Q104 318 72 274Z';
const face =
  path(cheek, dough.fill, rim) +
  circle(31, 240, 11, '#3a2a1e') +
  circle(92, 228, 9, '#3a2a1e') +
  circle(95, 225, 3.5, color.white) +
  oval(98, 258, 14, 9, color.red, { 'fill-opacity': 0.35 }) +
  line('M52 264Q66 274 78 264', 5, '#3a2a1e');

const spike = path('M-17 14Q-9 -12 0 -36Q9 -12 17 14Q0 22 -17 14Z', '#dba870', outline(5));

/** Rings of little spikes, cut by the scissors from the back inwards. */
const spikes = (rings: number) =>
  [0.94, 0.68, 0.42, 0.14]
    .slice(0, rings)
    .map((far, ring) => {
      const count = 15 - ring * 4;
      return Array.from({ length: count }, (_, i) => {
        const turn = -62 + (i * 194) / (count - 1);
        const angle = ((turn - 90) * Math.PI) / 180;
        return at(222 + 138 * far * Math.cos(angle), 226 + 90 * far * Math.sin(angle), spike, 1, turn);
      }).join('');
    })
    .join('');

/** The prickly back from the neck to the tail. */
const back = Array.from({ length: 19 }, (_, i) => {
  const far = i % 2 ? 1.06 : 0.78;
  const angle = ((i * 10.6 - 146) * Math.PI) / 180;
  return `${i ? 'L' : 'M'}${Math.round(222 + 138 * far * Math.cos(angle))} ${Math.round(226 + 90 * far * Math.sin(angle))}`;
}).join('');

const feet = oval(130, 322, 20, 10, dough.fill, rim) + oval(290, 322, 20, 10, dough.fill, rim);

const steps = {
  sugar_1: onSlab(drop),
  sugar_2: onSlab(half),
  sugar_3: onSlab(flower),
  dough_1: onBoard(
    ball(dough.fill),
    at(48, 50, scored('#b97f4a', path(`${cheek}${back}Q250 322 138 296`, 'none')), 0.8),
  ),
  dough_2: onBoard(ball('#e7b988'), spikes(1), face),
  dough_3: onBoard(feet, ball('#c98f5c'), spikes(4), face, shine),
};

/** What flies off under a tap. */
const crumb = (fill: string, edge: string, d: string) =>
  picture(48, 48, path(d, fill, outline(4, edge)), line('M17 18L23 14', 4, '#ffffffaa'));
const shapes = [
  'M24 6L30 18L43 20L33 29L36 42L24 35L12 42L15 29L5 20L18 18Z',
  'M24 6Q42 22 38 32Q34 42 24 42Q14 42 10 32Q6 22 24 6Z',
  'M8 24L24 6L40 24L24 42Z',
  'M24 8Q40 8 40 24Q40 40 24 40Q8 40 8 24Q8 8 24 8Z',
];
const tints: readonly (readonly [fill: string, edge: string])[] = [
  ['#f7b6c0', '#c9788a'],
  ['#fbe08a', '#c99a2e'],
  ['#a9d9b8', '#5e9c78'],
  ['#b9cdf0', '#6f8cc0'],
];

const crumbs: Record<string, Picture> = Object.fromEntries([
  ...shapes.map((d, i) => [`crumb_sugar_${i + 1}`, crumb(amber.fill, amber.edge, d)]),
  ...tints.map(([fill, edge], i) => [`crumb_dough_${i + 1}`, crumb(fill, edge, shapes[i] as string)]),
]);

export default Object.fromEntries(
  Object.entries({ ...steps, ...crumbs }).map(([name, drawn]) => [`game/handiwork/${name}.png`, drawn]),
) satisfies Pictures;
