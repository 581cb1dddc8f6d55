import { at, box, circle, color, emoji, line, oval, type Picture, path } from '../draw.ts';
import { drum, flower, hip, ridgeOf, tree } from './parts.ts';
import { block, dim, type Floor, glow, onPlot, over, post, repeat, rim } from './plot.ts';

const stone = '#c3c0b4';
const leaf = '#6fae55';
const dark = '#4f8f45';

/** A little light in a house of stone. */
export function lamp(): Picture {
  const foot: Floor = [0.75, 0.75, 0.91, 0.91];
  const light: Floor = [0.76, 0.76, 0.9, 0.9];
  const [x, y] = over(0.83, 0.83, 62);
  return onPlot(
    'stone',
    1,
    180,
    block(foot, 0, 12, stone),
    post(0.83, 0.83, 10, 48, stone, 18),
    circle(x, y - 14, 40, glow.window, { 'fill-opacity': 0.35 }),
    block([0.74, 0.74, 0.92, 0.92], 46, 54, stone),
    block(light, 54, 86, glow.window),
    hip(light, [0.83, 0.83, 0.83, 0.83], 84, 36, '#a9a698', 8),
    circle(x, y - 62, 7, stone, rim),
  );
}

/** A round bed of flowers around a small osmanthus tree. */
export function flowers(): Picture {
  const [x, y] = over(0.667, 0.667, 18);
  const ring = repeat(8, (i) => {
    const turn = (i * Math.PI) / 7;
    return flower(x - Math.cos(turn) * 54, y + 4 + Math.sin(turn) * 22, i);
  });
  return onPlot(
    'grass',
    2,
    240,
    drum(0.667, 0.667, 0.27, 0, 18, '#d9a98a', '#7a5233'),
    tree([x, y + 2], 1, leaf, color.gold),
    ring,
  );
}

/** A well of old stones under its own roof, with a bucket. */
export function well(): Picture {
  const [x, y] = over(0.667, 0.667);
  const roof: Floor = [0.5, 0.56, 0.84, 0.78];
  const stones = [
    [-44, -12],
    [-20, 4],
    [14, 6],
    [40, -8],
    [-34, -28],
    [0, -14],
    [30, -28],
  ] as const;
  return onPlot(
    'grass',
    2,
    240,
    drum(0.667, 0.667, 0.25, 0, 6, '#d9cfb8'),
    post(0.49, 0.667, 20, 130, '#b98650', 10),
    drum(0.667, 0.667, 0.2, 4, 46, stone, '#d8d5ca'),
    stones.map(([a, b]) => line(`M${x + a} ${y + b}h12`, 4, '#98958a')).join(''),
    oval(x, y - 46, 36, 17, '#3f6f82', rim) + oval(x + 4, y - 42, 24, 9, '#6fb3c9'),
    line(`M${x} ${y - 118}v52`, 4, color.brown),
    path(`M${x - 15} ${y - 72}h30l-4 26h-22Z`, '#c98a4e', rim) + line(`M${x - 12} ${y - 60}h24`, 4, color.brown),
    post(0.845, 0.667, 20, 130, '#b98650', 10),
    hip(roof, ridgeOf(roof), 126, 42, '#5f7f9c', 10),
  );
}

/** An old willow whose branches reach the ground. */
export function willow(): Picture {
  const [x, y] = over(0.667, 0.667);
  /** A branch that falls from the crown and thins out below. */
  const branch = (left: number, long: number, fill: string) => {
    const out = left * 0.28;
    const way = `M${left - 17} -168Q${left + out - 16} ${-168 + long * 0.6} ${left + out * 0.9} ${-168 + long}Q${left + out + 18} ${-168 + long * 0.6} ${left + 17} -168Z`;
    return path(way, fill, rim);
  };
  const crown =
    'M-92 -158C-108 -206 -62 -232 -40 -222C-20 -252 32 -250 44 -222C82 -228 106 -196 92 -158Q70 -146 46 -156Q24 -144 0 -156Q-24 -144 -46 -156Q-70 -146 -92 -158Z';
  return onPlot(
    'grass',
    2,
    320,
    oval(x, y + 2, 64, 24, dark, dim),
    at(
      x,
      y,
      [-62, -32, 0, 32, 62].map((left) => branch(left, 104, dark)).join('') +
        path('M-26 8Q-8 -40 -20 -160H20Q6 -40 28 8Q0 18 -26 8Z', color.brownLight, rim) +
        line('M-4 -14q6 -40 0 -76M8 -34q2 -20 0 -40', 4, color.brown) +
        [-46, 46, -76, 76, -20, 22]
          .map((left, i) => branch(left, [112, 120, 142, 136, 66, 74][i] ?? 0, i % 2 ? '#8cc46a' : leaf))
          .join('') +
        path(crown, '#8cc46a', rim) +
        line('M-62 -194q14 -16 32 -12M8 -220q16 -8 28 2', 5, '#b5dd90'),
    ),
  );
}

/** Pipes of bamboo and brass that hang under a beam. Each has its own length, and so its own note. */
export function chimes(): Picture {
  const [x, y] = over(0.667, 0.667);
  const pipes = [66, 84, 100, 78, 58];
  const roof: Floor = [0.42, 0.6, 0.92, 0.74];
  return onPlot(
    'grass',
    2,
    280,
    post(0.46, 0.667, 0, 168, '#b98650', 12),
    post(0.87, 0.667, 0, 168, '#b98650', 12),
    pipes
      .map((long, i) => {
        const left = x - 48 + i * 24;
        const pipe = i % 2 ? '#d8b04a' : '#a9c46a';
        return line(`M${left} ${y - 160}v24`, 3, color.brown) + box(left - 7, y - 140, 14, long, 6, pipe, rim);
      })
      .join(''),
    hip(roof, ridgeOf(roof), 160, 34, '#5ead83', 8),
  );
}

/** Water that rises in the middle of a round basin and falls back. */
export function fountain(): Picture {
  const [x, y] = over(0.667, 0.667);
  const jet = (wide: number, high: number) =>
    `M${x} ${y - 104}q${-wide / 2} ${-high} ${-wide} ${high * 1.5}M${x} ${y - 104}q${wide / 2} ${-high} ${wide} ${high * 1.5}`;
  return onPlot(
    'stone',
    2,
    280,
    drum(0.667, 0.667, 0.3, 0, 24, stone, '#d8d5ca'),
    oval(x, y - 24, 64, 30, '#6fb3c9', rim),
    oval(x + 6, y - 20, 44, 18, '#9bd3e2'),
    drum(0.667, 0.667, 0.05, 20, 70, stone),
    drum(0.667, 0.667, 0.13, 66, 80, stone, '#8fcbdc'),
    drum(0.667, 0.667, 0.03, 78, 100, stone),
    line(jet(26, 30) + jet(52, 44), 9, '#5f9fb6') + line(jet(26, 30) + jet(52, 44), 4, '#d6f1f8'),
    circle(x, y - 108, 8, '#d6f1f8', rim),
  );
}

/** The bell that calls the whole town to dinner. */
export function bell(): Picture {
  const [x, y] = over(0.667, 0.667);
  const roof: Floor = [0.46, 0.5, 0.88, 0.84];
  return onPlot(
    'stone',
    2,
    320,
    block([0.44, 0.44, 0.9, 0.9], 0, 14, stone, '#d8d5ca'),
    post(0.5, 0.667, 14, 186, '#a4533f', 14),
    path(`M${x - 46} ${y - 52}q14 -14 14 -58q0 -38 32 -38t32 38q0 44 14 58q-46 20 -92 0Z`, '#d8a53a', rim),
    line(`M${x - 34} ${y - 74}q34 14 68 0M${x - 31} ${y - 100}q31 12 62 0`, 4, '#9a6a1c'),
    circle(x, y - 38, 9, '#9a6a1c', rim) + line(`M${x} ${y - 148}v-22`, 5, color.brown),
    post(0.85, 0.667, 14, 186, '#a4533f', 14),
    hip(roof, ridgeOf(roof), 184, 46, '#5f7f9c', 10),
  );
}

/** Wooden horses that go round under a striped roof. */
export function carousel(): Picture {
  const [x, y] = over(0.667, 0.667);
  const edge = y - 158;
  const stripes = [-96, -58, -20, 20, 58, 96];
  const horse = (left: number, low: number, size: number) =>
    at(x + left - size / 2, y - low - size, emoji('carousel-horse', size));
  return onPlot(
    'sand',
    2,
    340,
    drum(0.667, 0.667, 0.32, 0, 16, '#e0604a', '#f3e6b5'),
    horse(0, 48, 52),
    line(`M${x} ${y - 16}V${edge}`, 16, color.brown) + line(`M${x} ${y - 16}V${edge}`, 9, color.goldLight),
    horse(-50, 24, 70) + horse(50, 24, 70),
    stripes
      .slice(1)
      .map((right, i) => {
        const left = stripes[i] ?? 0;
        const cloth = `M${x} ${edge - 74}L${x + left} ${edge}q${(right - left) / 2} 22 ${right - left} 0Z`;
        return path(cloth, i % 2 ? color.cream : color.redLight, rim);
      })
      .join(''),
    circle(x, edge - 78, 9, color.gold, rim),
  );
}
