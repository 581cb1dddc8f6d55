import { at, box, circle, color, emoji, line, outline, oval, type Picture, path } from '../draw.ts';
import { awning, door, drum, glass, hip, lamp, middleOf, parasol, ridgeOf } from './parts.ts';
import {
  block,
  byLevel,
  type Floor,
  type Level,
  long,
  onLeft,
  onRight,
  over,
  post,
  repeat,
  rim,
  standing,
  town,
  walls,
  wood,
} from './plot.ts';

const amber = '#f0a52e';

/** A sugar spiral on a stick. */
export function swirl(u: number, v: number, z: number, r: number, fill = '#f08a9c'): string {
  const [x, y] = over(u, v, z);
  const top = y - r * 1.9;
  const arms = repeat(6, (i) => {
    const turn = (i * Math.PI) / 3;
    const [a, b] = [Math.cos(turn) * r, Math.sin(turn) * r];
    return `M${x} ${top}Q${x + a * 0.7 - b * 0.5} ${top + b * 0.7 + a * 0.5} ${x + a * 0.93} ${top + b * 0.93}`;
  });
  return (
    box(x - 5, top, 10, r * 1.9, 4, color.cream, rim) +
    circle(x, top, r, fill, rim) +
    line(arms, r * 0.2, color.cream) +
    circle(x - r * 0.4, top - r * 0.5, r * 0.12, color.white)
  );
}

/** Figures of clear brown sugar. */
const figures = [
  path('M-17 -32q13 -17 25 -2l11 -9v22l-11 -9q-12 15 -25 -2Z', amber, rim),
  repeat(5, (i) => circle(10 * Math.sin(i * 1.257), -34 - 10 * Math.cos(i * 1.257), 8, amber, rim)) +
    circle(0, -34, 8, '#ffd36b', outline(3)),
  path('M-9 -36q-8 -22 0 -22t5 16q1 -16 9 -16t0 22q12 5 9 14t-28 2q-4 -10 5 -16Z', amber, rim),
];

/** A row of them, each on its stick. */
const sugarFigures = (u: number, v: number, part: number, z: number, count: number) =>
  repeat(count, (i) =>
    at(
      ...over(u + (part * (i + 0.5)) / count, v, z),
      line('M0 0v-22', 5, color.brown) + (figures[i % 3] ?? '') + circle(-5, -42, 3.5, '#fff3c9'),
      1.25,
    ),
  );

/** Sugar that boils over a little fire. */
const pot = (u: number, v: number) => {
  const [x, y] = over(u, v, 16);
  return (
    standing('fire', 30, u, v) +
    path(`M${x - 22} ${y - 18}h44q0 24 -22 24t-22 -24Z`, '#c9772f', rim) +
    oval(x, y - 18, 22, 9, amber, rim) +
    line(`M${x + 20} ${y - 20}L${x + 38} ${y - 32}`, 6, color.brown)
  );
};

/** A marble table under sunshades, where sugar is poured into pictures. */
export function sugarBench(level: Level): Picture {
  const table = byLevel<Floor>(level, [0.2, 0.46, 0.78, 0.76], [0.14, 0.44, 0.86, 0.76], [0.14, 0.46, 0.86, 0.76]);
  const [u0, , u1, v1] = table;
  const hut: Floor = [0.16, 0.08, 0.82, 0.34];
  const behind =
    level > 2
      ? walls(hut, 0, 84, '#fdebe6') +
        onRight(hut, 84, door(12, 30, 54, 26)) +
        hip(hut, ridgeOf(hut), 84, 44, amber) +
        swirl(0.48, 0.2, 118, 36)
      : '';
  return town(
    'sand',
    behind,
    level === 2 ? parasol(0.34, 0.36, 172, 66, amber) + parasol(0.72, 0.34, 150, 58, '#f08a9c') : '',
    level === 1 ? parasol(0.44, 0.42, 170, 80, amber) : '',
    block(table, 0, 40, wood, '#f4f0e6'),
    onLeft(table, 40, awning(0, 3, long(u1 - u0), amber, 4 + level * 2, 12)),
    sugarFigures(u0, v1 - 0.09, u1 - u0, 40, level > 1 ? 4 : 3),
    pot(0.94, 0.9),
    level > 1 ? swirl(0.95, 0.46, 0, 22) : '',
    level > 2 ? swirl(0.1, 0.94, 0, 22, amber) + lamp(over(0.9, 0.04, 92)) : '',
  );
}

const shown = ['panda', 'fox', 'frog', 'lion', 'cat-face', 'pig-face', 'tiger-face'];

/** Steps under red cloth with dough figures on each; the best one stands on top. */
export function figureBench(level: Level): Picture {
  const [steps, by] = byLevel<readonly [number, number]>(level, [2, 0.24], [3, 0.17], [4, 0.1]);
  const deep = 0.145;
  const back = 0.76 - steps * deep;
  const step = (i: number) => {
    const [v, z] = [back + i * deep, (steps - i) * 28];
    const count = level + 2;
    const figure = (j: number) => {
      const u = by + 0.07 + ((j + 0.4) * (0.86 - 2 * by)) / count;
      return standing(shown[(j + i * 3) % shown.length] ?? '', 42, u, v + deep * 0.62, z);
    };
    return block([by, v, 1 - by, v + deep], 0, z, '#d9614a', '#f08a73') + repeat(count, figure);
  };
  const top = back - 0.04;
  return town(
    'sand',
    block([0.3, top - 0.16, 0.7, top + 0.04], 0, steps * 28 + 22, '#5b8fb5', '#8fb9d6'),
    standing('panda', 66 + level * 7, 0.5, top - 0.04, steps * 28 + 18),
    repeat(steps, step),
    table(0.3, 0.82),
    level > 1 ? lampPost(0.06, 0.94) : '',
    level > 2 ? lampPost(0.95, 0.5) : '',
  );
}

const lampPost = (u: number, v: number) => {
  const [x, y] = over(u, v, 92);
  return post(u, v, 0, 96, wood, 8) + lamp([x, y - 4]);
};

/** Where dough of all colours is kneaded. */
const table = (u: number, v: number) =>
  block([u, v, u + 0.4, v + 0.14], 0, 24, wood, '#f4f0e6') +
  ['#f59bb0', '#f5b83d', '#7fc59c', '#8fb9d6']
    .map((fill, i) => {
      const [x, y] = over(u + 0.06 + i * 0.095, v + 0.07, 30);
      return oval(x, y, 10, 8, fill, outline(3));
    })
    .join('');

/** The sugar painter's house: striped like candy, a sugar spiral on its roof. */
export function sugarStudio(): Picture {
  const floor: Floor = [0.18, 0.2, 0.82, 0.8];
  const wide = long(0.64);
  const stripes = repeat(5, (i) => box(i * (wide / 5), 0, wide / 10, 74, 0, '#f7b3c2'));
  return town(
    'sand',
    walls(floor, 0, 74, '#fff6ee'),
    onLeft(floor, 74, stripes, door(wide / 2 - 17, 20, 54), box(0, 0, wide, 74, 0, 'none', rim)),
    onRight(floor, 74, glass(18, 24), glass(62, 24)),
    hip(floor, middleOf(floor), 74, 62, '#e58aa0'),
    swirl(0.5, 0.5, 122, 44),
    swirl(0.1, 0.94, 0, 17, amber) + swirl(0.97, 0.62, 0, 17, amber),
  );
}

/** The dough sculptor's house: a round oven of a roof with ears. */
export function doughWorkshop(): Picture {
  const [x, y] = over(0.5, 0.5, 74);
  const ear = (left: number) => circle(left, y - 72, 24, '#5a4a42', rim);
  const eye = (left: number) => oval(left, y - 20, 14, 17, '#5a4a42') + circle(left, y - 22, 5, color.white);
  return town(
    'sand',
    drum(0.5, 0.5, 0.32, 0, 74, '#dcebf2'),
    ear(x - 58) + ear(x + 58),
    path(
      `M${x - 90} ${y + 4}C${x - 92} ${y - 124} ${x + 92} ${y - 124} ${x + 90} ${y + 4}Q${x} ${y + 62} ${x - 90} ${y + 4}Z`,
      '#fffaf0',
      rim,
    ),
    eye(x - 32) + eye(x + 32),
    path(`M${x - 8} ${y - 2}h16q-2 10 -8 10t-8 -10Z`, '#5a4a42'),
    line(`M${x - 12} ${y + 13}q6 6 12 0q6 6 12 0`, 4, '#5a4a42'),
    path(`M${x - 18} ${y + 112}v-38a18 16 0 0 1 36 0v38Z`, color.brownLight, rim),
    at(x - 66, y + 66, emoji('artist-palette', 32)),
    at(x + 34, y + 66, emoji('artist-palette', 32)),
    standing('fox', 42, 0.36, 0.99) + standing('frog', 42, 0.99, 0.4),
  );
}
