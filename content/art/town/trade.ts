import { at, box, circle, color, emoji, line, outline, oval, type Picture, path } from '../draw.ts';
import { awning, door, gable, glass, hip, middleOf } from './parts.ts';
import {
  area,
  between,
  block,
  type Floor,
  flat,
  glow,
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

const plank = '#d9a868';

const crate = (u: number, v: number, z = 0, size = 0.13, high = 28) => {
  const floor: Floor = [u, v, u + size, v + size];
  const cross = (wide: number) => line(`M5 5L${wide - 5} ${high - 5}`, 4, color.brown);
  return (
    block(floor, z, z + high, plank) +
    onLeft(floor, z + high, cross(long(size))) +
    onRight(floor, z + high, cross(long(size)))
  );
};

/** A barn with wide doors and a beam to lift sacks under its roof. */
export function warehouse(): Picture {
  const floor: Floor = [0.1, 0.08, 0.82, 0.8];
  const wide = long(0.72);
  const leaf = (x: number) =>
    box(x, 0, 38, 66, 2, '#b5533c', rim) + line(`M${x + 4} 4L${x + 34} 62M${x + 34} 4L${x + 4} 62`, 5, color.cream);
  const [x, y] = over(0.46, 0.9, 150);
  return town(
    'sand',
    walls(floor, 0, 84, '#e7cf9f'),
    onRight(
      floor,
      84,
      repeat(3, (i) => glass(14 + i * 38, 22, 20)),
    ),
    gable(floor, 84, 76, '#8a7a5c', '#e7cf9f', 'left'),
    onLeft(
      floor,
      84,
      box(wide / 2 - 44, 12, 88, 72, 3, color.brownDark, rim),
      at(wide / 2 - 40, 18, leaf(0) + leaf(42)),
    ),
    onLeft(floor, 140, circle(wide / 2, 20, 13, glow.window, rim)),
    line(`M${x + 14} ${y - 8}L${x - 14} ${y + 7}`, 10, color.brown) + line(`M${x - 12} ${y + 8}v22`, 4, color.brown),
    at(x - 28, y + 24, emoji('package', 34)),
    crate(0.86, 0.34) + crate(0.86, 0.52) + crate(0.86, 0.43, 28) + crate(0.84, 0.78, 0, 0.14, 32),
  );
}

/** A board as wide as the square, full of notes, under a little roof of its own. */
export function orderBoard(): Picture {
  const board: Floor = [0.1, 0.44, 0.9, 0.52];
  const wide = long(0.8);
  const notes = ['#fffef2', '#ffe08a', '#fffef2', '#c9e6cf', '#fffef2', '#f7c3b5', '#ffe08a', '#fffef2'];
  const pinned = notes.map((fill, i) => {
    const [x, y] = [12 + (i % 4) * 32, 14 + Math.floor(i / 4) * 43 + (i % 3) * 2];
    return at(
      x,
      y,
      box(0, 0, 25, 34, 2, fill, outline(3)) +
        line('M6 14h13M6 20h13M6 26h8', 2.5, color.brownLight) +
        circle(12.5, 5, 4, color.red, outline(2)),
      1,
      [-4, 3, 0, 4][i % 4],
    );
  });
  return town(
    'stone',
    post(0.88, 0.46, 0, 70, wood, 13),
    walls(board, 46, 150, '#5b8fb5'),
    onLeft(board, 150, box(6, 6, wide - 12, 92, 4, '#c99a62', outline(3)), ...pinned),
    post(0.12, 0.53, 0, 50, wood, 13) + post(0.88, 0.53, 0, 50, wood, 13),
    gable([0.08, 0.36, 0.92, 0.6], 152, 38, '#4d7fa6', wood),
    block([0.3, 0.72, 0.66, 0.84], 0, 24, wood, plank),
    standing('scroll', 32, 0.4, 0.78, 24) + standing('bell', 28, 0.56, 0.78, 24),
    standing('postbox', 64, 0.92, 0.72),
  );
}

/** A pier with a crane; a boat waits beside it. */
export function dock(): Picture {
  const pier: Floor = [0.06, 0.06, 0.94, 0.5];
  const waves = [
    [0.2, 0.7],
    [0.5, 0.92],
    [0.85, 0.62],
    [0.88, 0.86],
    [0.08, 0.86],
  ] as const;
  const [x, y] = over(0.56, 0.28, 22);
  const [tip, top] = [x - 92, y - 150];
  const hull = over(0.42, 0.78, 0);
  return town(
    'water',
    waves.map(([u, v]) => at(...over(u, v), line('M-14 0q7 -6 14 0t14 0', 4, color.white))).join(''),
    repeat(5, (i) => post(0.1 + i * 0.2, 0.5, -4, 20, color.brownLight, 12)),
    block(pier, 14, 24, wood, plank),
    repeat(9, (i) =>
      line(
        `M${over(0.15 + i * 0.088, 0.07, 24).join(' ')}L${over(0.15 + i * 0.088, 0.49, 24).join(' ')}`,
        3,
        '#b98650',
      ),
    ),
    crate(0.1, 0.14, 24, 0.15, 32) + crate(0.1, 0.32, 24, 0.13) + crate(0.12, 0.18, 56, 0.11, 24),
    block([0.48, 0.2, 0.64, 0.36], 24, 46, '#8fa3ad', '#b9c8cf'),
    line(
      `M${x} ${y - 10}V${y - 120}M${x} ${y - 60}L${tip} ${top}M${x} ${y - 118}L${tip} ${top}M${x} ${y - 118}L${x + 40} ${y - 34}`,
      15,
      color.brown,
    ),
    line(`M${x} ${y - 118}L${tip} ${top}M${x} ${y - 118}L${x + 40} ${y - 34}`, 6, '#e8c98f'),
    line(`M${x} ${y - 10}V${y - 120}M${x} ${y - 60}L${tip} ${top}`, 7, color.gold),
    line(`M${tip} ${top}v72`, 4, color.brown),
    at(tip - 22, top + 66, emoji('package', 44)),
    at(...hull, boat),
    standing('anchor', 44, 0.86, 0.4, 24),
  );
}

const boat =
  oval(0, 16, 56, 12, '#5fa6bd') +
  line('M4 -8V-74', 7, color.brown) +
  path('M10 -72Q52 -44 46 -16H10Z', color.cream, rim) +
  path('M-2 -62Q-30 -40 -30 -16H-2Z', '#f08a73', rim) +
  path('M-54 -10H58Q50 20 26 20H-24Q-46 20 -54 -10Z', '#b5533c', rim) +
  line('M-46 0H50', 4, color.cream);

/** A bell tower beside a long classroom. */
export function school(): Picture {
  const room: Floor = [0.3, 0.14, 0.92, 0.62];
  const tower: Floor = [0.1, 0.42, 0.36, 0.68];
  const wide = long(0.26);
  const [x, y] = over(0.23, 0.55, 172);
  const belfry = [tower[0], tower[1], tower[2], tower[3]] as const;
  return town(
    'sand',
    walls(room, 0, 72, '#fff3d6'),
    onLeft(
      room,
      72,
      repeat(2, (i) => glass(22 + i * 42, 22, 26)),
    ),
    onRight(room, 72, door(26, 18, 54)),
    gable(room, 72, 52, '#7a9a4f', '#fff3d6'),
    walls(tower, 0, 148, '#f6e2b8'),
    onLeft(
      tower,
      148,
      circle(wide / 2, 34, 15, color.white, rim),
      line(`M${wide / 2} 26v8l7 4`, 4, color.brown),
      door(wide / 2 - 13, 102, 46, 26),
    ),
    onRight(tower, 148, glass(wide / 2 - 10, 44, 20), glass(wide / 2 - 10, 92, 20)),
    flat(belfry, 148, '#c9a46a'),
    post(0.12, 0.44, 148, 196) + post(0.34, 0.44, 148, 196) + post(0.12, 0.66, 148, 196),
    at(x - 19, y - 22, emoji('bell', 38)),
    post(0.34, 0.66, 148, 196),
    hip(tower, middleOf(tower), 194, 46, '#7a9a4f', 8),
    standing('books', 46, 0.66, 0.9) + standing('abacus', 44, 0.86, 0.86),
  );
}

/** A cart on two wheels under a striped cloth. */
export function stall(): Picture {
  const cart: Floor = [0.16, 0.34, 0.84, 0.7];
  const wide = long(0.68);
  const [low, high] = [22, 62];
  const wheel = (u: number) => {
    const [x, y] = over(u, 0.74, 24);
    return (
      oval(x, y, 21, 25, '#c9795c', rim) +
      line(`M${x} ${y - 20}V${y + 20}M${x - 16} ${y - 6}L${x + 16} ${y + 6}`, 4, color.brown) +
      circle(x, y, 6, color.gold, outline(3))
    );
  };
  const goods = ['watermelon', 'red-apple', 'tangerine', 'grapes', 'peach', 'lemon'];
  const roof = 156;
  const [a, b, c, d] = [
    over(0.1, 0.78, roof),
    over(0.9, 0.78, roof),
    over(0.86, 0.36, roof + 42),
    over(0.14, 0.36, roof + 42),
  ];
  const cloth = repeat(8, (i) => {
    const part = (t: number) => [between(a, b, t), between(d, c, t)] as const;
    const [[p, s], [q, r]] = [part(i / 8), part((i + 1) / 8)];
    return path(area(p, q, r, s), i % 2 ? color.cream : color.gold, rim);
  });
  return town(
    'stone',
    post(0.16, 0.38, 60, roof + 30) + post(0.84, 0.38, 50, roof + 30),
    block(cart, low, high, '#5ead83', plank),
    onLeft(cart, high, awning(0, 4, wide, color.gold, 8, 8)),
    goods.map((name, i) => standing(name, 34, 0.26 + (i % 3) * 0.22, 0.44 + Math.floor(i / 3) * 0.17, high)).join(''),
    wheel(0.28) + wheel(0.72),
    post(0.16, 0.7, high, roof + 4) + post(0.84, 0.7, high, roof + 4),
    cloth,
    onLeft([0.1, 0, 0.9, 0.78], roof, awning(0, 0, long(0.8), color.gold, 8, 12)),
    standing('shopping-bags', 44, 0.94, 0.6),
  );
}
