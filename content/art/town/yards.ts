import { at, box, circle, color, line, outline, oval, type Picture, path } from '../draw.ts';
import { door, drum, flower, gable, glass, tree } from './parts.ts';
import {
  block,
  byLevel,
  type Floor,
  fence,
  flat,
  type Level,
  long,
  onLeft,
  onRight,
  over,
  repeat,
  rim,
  standing,
  town,
  walls,
  wood,
} from './plot.ts';

const leaf = '#5fa04e';

/** What grows in the beds, each from its own foot. */
const crops = {
  cabbage: circle(0, -9, 13, '#8fc863', rim) + line('M-7 -5q7 -12 14 0M0 -4v-12', 3, leaf),
  tomato:
    line('M0 0V-44', 5, color.brown) +
    path('M0 -46q20 8 16 26q0 16 -16 16t-16 -16q-4 -18 16 -26Z', leaf, rim) +
    circle(-6, -16, 6, color.red, outline(3)) +
    circle(7, -24, 6, color.red, outline(3)),
  corn:
    line('M0 0V-50', 8, color.brown) +
    line('M0 0V-50', 3, leaf) +
    path('M0 -14q-22 -4 -20 -26q16 4 20 26q2 -22 20 -28q4 22 -20 28Z', '#7fb955', rim) +
    oval(0, -48, 7, 13, color.gold, outline(3)),
  carrot:
    path('M0 -4q-14 -6 -13 -20q8 2 10 9q0 -12 3 -17q5 5 4 17q3 -7 10 -8q0 14 -14 19Z', '#7fb955', rim) +
    path('M-6 -6h12l-2 6h-8Z', '#ef8e3c', outline(3)),
};

function bed([u0, v0, u1, v1]: Floor, crop: keyof typeof crops, count: number): string {
  return (
    block([u0, v0, u1, v1], 0, 10, wood, '#7a5233') +
    repeat(count, (i) => at(...over(u0 + ((i + 0.5) * (u1 - u0)) / count, (v0 + v1) / 2, 8), crops[crop]))
  );
}

function scarecrow(u: number, v: number): string {
  const [x, y] = over(u, v);
  return at(
    x,
    y,
    line('M0 0V-70M-30 -52H30', 8, color.brown) +
      path('M-26 -60H26V-44H14V-20H-14V-44H-26Z', '#5b8fb5', rim) +
      circle(0, -72, 12, '#f3d9a0', rim) +
      path('M-22 -78H22L8 -84L4 -98H-6L-9 -84Z', color.gold, rim),
  );
}

/** A glass house over the last of the beds. */
const greenhouse = (floor: Floor) => {
  const [wide, deep] = [long(floor[2] - floor[0]), long(floor[3] - floor[1])];
  const panes = (length: number) => repeat(4, (i) => line(`M${(i * length) / 4} 0V50`, 4, '#f7f3e4'));
  return (
    walls(floor, 0, 50, '#bfe3e6') +
    onLeft(floor, 50, panes(wide)) +
    onRight(floor, 50, panes(deep), door(deep / 2 - 13, 8, 42, 26, '#f7f3e4')) +
    repeat(3, (i) => at(...over(floor[0] + 0.1 + i * 0.17, floor[3], 4), crops.tomato, 0.8)) +
    gable(floor, 50, 42, '#d3eef0', '#bfe3e6')
  );
};

/** Rows of vegetables and a shed for the tools. */
export function garden(level: Level): Picture {
  const shed: Floor = [0.08, 0.08, 0.36, 0.34];
  const hut =
    walls(shed, 0, 56, '#d9a868') + onLeft(shed, 56, door(12, 12, 44, 26)) + gable(shed, 56, 34, '#b5533c', '#d9a868');
  const short = level === 1;
  const end = short ? 0.78 : 0.94;
  return town(
    'grass',
    hut,
    level > 2 ? greenhouse([0.46, 0.08, 0.94, 0.36]) : '',
    level === 2 ? bed([0.5, 0.14, 0.94, 0.32], 'corn', 4) : '',
    short ? standing('bucket', 34, 0.5, 0.28) : '',
    bed([0.1, 0.44, end, 0.6], short ? 'carrot' : 'corn', short ? 4 : 6),
    short ? '' : scarecrow(0.02, 0.66),
    bed([0.1, 0.7, end, 0.88], short ? 'cabbage' : level > 2 ? 'tomato' : 'cabbage', short ? 4 : 5),
  );
}

const hive = (u: number, v: number) =>
  [0, 1, 2].map((i) => drum(u, v, 0.066 - i * 0.013, 10 + i * 12, 24 + i * 12, color.gold)).join('') +
  at(...over(u, v, 16), circle(0, 8, 5, color.brownDark)) +
  standing('honeybee', 24, u + 0.06, v - 0.1, 54);

/** A pen with animals before their barn. */
export function farmyard(level: Level): Picture {
  const barn = byLevel<Floor>(level, [0.3, 0.1, 0.68, 0.36], [0.2, 0.08, 0.74, 0.38], [0.3, 0.08, 0.9, 0.4]);
  const high = 46 + level * 8;
  const wide = long(barn[2] - barn[0]);
  const red = '#c9584a';
  const leafs =
    box(wide / 2 - 22, high - 40, 44, 40, 2, '#8d3a30', rim) +
    line(`M${wide / 2 - 20} ${high - 38}l40 36m0 -36l-40 36`, 4, color.cream);
  const herd: (readonly [string, number, number, number])[] = [
    ['rooster', 46, 0.3, 0.62],
    ['hatching-chick', 30, 0.5, 0.78],
    ['baby-chick', 28, 0.66, 0.7],
    ['pig', 54, 0.84, 0.5],
    ['ewe', 54, 0.54, 0.52],
    ['cow', 66, 0.8, 0.84],
  ];
  const count = byLevel(level, 3, 5, 6);
  const silo = level > 2 ? drum(0.16, 0.2, 0.1, 0, 128, '#d5dde0') + dome(0.16, 0.2, 128) : '';
  return town(
    'grass',
    fence([0.05, 0.05], [0.95, 0.05], 7) + fence([0.05, 0.05], [0.05, 0.95], 7),
    silo,
    walls(barn, 0, high, red),
    onLeft(barn, high, leafs),
    onRight(barn, high, glass(14, 16, 20)),
    gable(barn, high, 40 + level * 4, '#7d6a58', red),
    flat([0.14, 0.48, 0.86, 0.86], 0, '#e0c78c', outline(3, '#c4a868')),
    level > 1 ? hive(0.1, 0.5) : '',
    [...herd.slice(0, count)]
      .sort((a, b) => a[2] + a[3] - b[2] - b[3])
      .map(([name, size, u, v]) => standing(name, size, u, v))
      .join(''),
    fence([0.05, 0.95], [0.95, 0.95], 7) + fence([0.95, 0.05], [0.95, 0.95], 7),
  );
}

const dome = (u: number, v: number, z: number) => {
  const [x, y] = over(u, v, z);
  return path(`M${x - 26} ${y}q2 -34 26 -34t26 34q-26 22 -52 0Z`, '#8fa3ad', rim);
};

const blooms = (u: number, v: number, part: number, count: number) =>
  repeat(count, (i) => flower(...over(u + (part * i) / count, v + (i % 2) * 0.04), i));

/** Two legs on each side, a beam between them and a seat on red ropes. */
function swing(u: number, v: number, part: number, high: number, seats: number): string {
  const [a, b] = [over(u, v, high), over(u + part, v, high)];
  const legs = ([x, y]: readonly [number, number]) =>
    `M${x} ${y}L${x + 26} ${y + high - 13}M${x} ${y}L${x - 26} ${y + high + 13}`;
  const frame = `${legs(a) + legs(b)}M${a.join(' ')}L${b.join(' ')}`;
  const seat = (i: number) => {
    const t = (i + 0.5) / seats;
    const [x, y] = [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t];
    const [out, down] = i % 2 ? [14, high - 34] : [-22, high - 38];
    const ropes = `M${x - 13} ${y - 6}L${x - 13 + out} ${y + down - 6}M${x + 13} ${y + 7}L${x + 13 + out} ${y + down + 7}`;
    return (
      line(ropes, 7, color.brown) +
      line(ropes, 3, '#f08a73') +
      line(`M${x - 17 + out} ${y + down - 8}l34 17`, 13, color.brown) +
      line(`M${x - 17 + out} ${y + down - 8}l34 17`, 6, color.goldLight)
    );
  };
  return (
    line(frame, 14, color.brown) +
    line(frame, 6, '#e0604a') +
    repeat(seats, seat) +
    circle(...a, 8, color.gold, rim) +
    circle(...b, 8, color.gold, rim)
  );
}

/** A lawn with a high swing between flowers; later two may fly, and three. */
export function swings(level: Level): Picture {
  const [part, high] = [0.3 + level * 0.12, 150 + level * 14];
  const u = 0.5 - part / 2;
  return town(
    'grass',
    level > 1 ? tree(over(0.16, 0.24), 0.8 + level * 0.12, '#f5b5c5', '#fff8e8') : '',
    level > 2 ? tree(over(0.8, 0.14), 1.1, '#f5b5c5', '#fff8e8') : '',
    blooms(0.3, 0.12, 0.6, 4 + level),
    flat([u - 0.04, 0.34, u + part + 0.04, 0.78], 0, '#e6d3a0', outline(3, '#c4b070')),
    swing(u, 0.52, part, high, level),
    blooms(0.1, 0.9, 0.8, 4 + level * 2),
    level > 2 ? standing('butterfly', 30, 0.96, 0.4, 30) : '',
  );
}
