import { circle, color, line, outline, oval, type Pictures, path, picture, shape } from './draw.ts';

/** Two dice, each seen on three sides. Turned by 120 degrees, the next side lies on top. */

const size = 200;
const edge = 92;

/** Where the pips of a number lie on a side of 1 × 1. */
const pips: Record<number, readonly (readonly [number, number])[]> = {
  1: [[0.5, 0.5]],
  2: [
    [0.28, 0.28],
    [0.72, 0.72],
  ],
  3: [
    [0.24, 0.24],
    [0.5, 0.5],
    [0.76, 0.76],
  ],
  4: [0.28, 0.72].flatMap((x) => [0.28, 0.72].map((y) => [x, y] as const)),
  5: [[0.5, 0.5], ...[0.25, 0.75].flatMap((x) => [0.25, 0.75].map((y) => [x, y] as const))],
  6: [0.28, 0.72].flatMap((x) => [0.22, 0.5, 0.78].map((y) => [x, y] as const)),
};

/** The upper side, a rhombus with its lowest corner in the middle of the picture. */
function side(value: number): string {
  const [x, y] = [edge * Math.cos(Math.PI / 6), edge / 2];
  const dots = (pips[value] ?? []).map(([u, v]) =>
    circle(u * 100, v * 100, value === 1 ? 17 : 10.5, value === 1 || value === 4 ? color.red : color.brownDark),
  );
  const matrix = `matrix(${x / 100} ${y / 100} ${-x / 100} ${y / 100} ${size / 2} ${size / 2 - edge})`;
  return shape('g', { transform: matrix }, ...dots);
}

const corner = (turn: number) =>
  [size / 2 + edge * Math.sin((turn * Math.PI) / 180), size / 2 - edge * Math.cos((turn * Math.PI) / 180)].join(' ');

/** The sides that lie on top when the picture turns by 0, 120 and 240 degrees. */
const die = (...sides: readonly [number, number, number]) =>
  picture(
    size,
    size,
    path(`M${[0, 60, 120, 180, 240, 300].map(corner).join('L')}Z`, '#fffdf0', outline(12)),
    path(`M${[0, 60, 120, 180, 240, 300].map(corner).join('L')}Z`, '#fffdf0', outline(5, '#fffdf0')),
    ...sides.map((value, i) => shape('g', { transform: `rotate(${-120 * i} ${size / 2} ${size / 2})` }, side(value))),
    line([60, 180, 300].map((turn) => `M${size / 2} ${size / 2}L${corner(turn)}`).join(''), 5, '#d9c48a'),
  );

/** The cup that they are shaken in. */
const cup = picture(
  220,
  230,
  path('M24 34L44 206Q110 232 176 206L196 34Z', color.brownLight, outline(6)),
  path('M30 78Q110 108 190 78L186 112Q110 142 34 112Z', color.red, outline(5)),
  oval(110, 34, 86, 26, color.brown, outline(6)),
  oval(110, 38, 66, 16, color.brownDark),
);

export default {
  'game/dice/1.png': die(4, 3, 2),
  'game/dice/2.png': die(1, 5, 6),
  'game/dice/cup.png': cup,
} satisfies Pictures;
