import { at, box, circle, color, emoji, line, outline, oval, type Picture, path } from '../draw.ts';
import { awning, chimney, door, drum, gable, glass, hip, lamp } from './parts.ts';
import {
  block,
  byLevel,
  type Floor,
  glow,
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
} from './plot.ts';

const plaster = '#fff3d6';
const brick = '#eab48c';

/** An open fire behind an arch. */
const stove = (x: number, y: number, wide = 26, high = 30) =>
  path(`M${x} ${y + high}V${y + wide / 2}a${wide / 2} ${wide / 2} 0 0 1 ${wide} 0V${y + high}Z`, '#6b4a3a', rim) +
  at(x + 3, y + high - wide + 3, emoji('fire', wide - 6));

/** A window without glass, its counter towards the street. */
const counter = (x: number, y: number, wide: number, high: number, ...goods: string[]) =>
  box(x, y, wide, high, 4, glow.window, rim) +
  goods.map((name, i) => at(x + 5 + (i * (wide - 8)) / goods.length, y + high - 27, emoji(name, 26))).join('') +
  box(x - 6, y + high - 2, wide + 12, 10, 4, '#b98650', rim);

/** A kitchen with a wide counter, a chimney and its pancakes on the roof. */
export function kitchen(level: Level): Picture {
  const floor = byLevel<Floor>(level, [0.24, 0.24, 0.82, 0.78], [0.14, 0.2, 0.86, 0.82], [0.08, 0.16, 0.88, 0.84]);
  const [u0, , u1, v1] = floor;
  const [wide, shop] = [long(u1 - u0), 68 + level * 4];
  const high = shop + byLevel(level, 0, 8, 38);
  const goods = ['cooking', 'pancakes', 'cooked-rice', 'rice-ball'].slice(0, level + 1);
  const size = 64 + level * 11;
  return town(
    'sand',
    walls(floor, 0, high, plaster),
    onLeft(floor, shop, counter(12, 18, wide - 60, shop - 44, ...goods), door(wide - 40, shop - 52, 52, 30)),
    onLeft(floor, shop, awning(6, 2, wide - 50, color.jade, 4 + level * 2, 14)),
    onRight(floor, shop, glass(18, 20), level > 1 ? glass(66, 20) : ''),
    level > 2 ? onLeft(floor, high, glass(14, 18, 22), glass(58, 18, 22), glass(102, 18, 22)) : '',
    level > 2 ? onRight(floor, high, glass(18, 14, 24), glass(68, 14, 24)) : '',
    chimney(u0 + 0.12, 0.36, high + 20, high + byLevel(level, 88, 82, 50), 0.05),
    gable(floor, high, 56 + level * 3, color.jade, plaster),
    standing('pancakes', size, (u0 + u1) / 2 + 0.06, 0.5, high + 48 + level * 3),
    level > 1 ? lamp(over(u1 + 0.06, v1 + 0.06, high - 6)) : '',
    level > 2 ? standing('basket', 44, 0.36, 0.98) + standing('potted-plant', 46, 0.98, 0.5) : '',
  );
}

/** Noodles that dry on a rack. */
function rack(u: number, v: number, part: number): string {
  const [[x, y], [end, low]] = [over(u, v), over(u + part, v)];
  const strands = repeat(9, (i) => {
    const t = (i + 0.8) / 9.6;
    const [left, top] = [x + (end - x) * t, y + (low - y) * t - 50];
    return `M${left} ${top}v34`;
  });
  return (
    line(`M${x} ${y}v-54M${end} ${low}v-54`, 9, color.brown) +
    line(strands, 7, color.brown) +
    line(strands, 3.5, '#ffe9a8') +
    line(`M${x} ${y - 51}L${end} ${low - 51}`, 9, color.brown) +
    line(`M${x} ${y - 51}L${end} ${low - 51}`, 3, '#d9a868')
  );
}

/** A red house under a huge bowl of noodles. */
export function noodles(level: Level): Picture {
  const by = byLevel(level, 0.26, 0.2, 0.13);
  const floor: Floor = [by, by - 0.04, 0.96 - by, 0.92 - by];
  const [u0, v0, u1, v1] = floor;
  const [wide, high] = [long(u1 - u0), 58 + level * 8];
  const size = 94 + level * 20;
  const top: Floor = [0.34, 0.3, 0.62, 0.58];
  return town(
    'sand',
    walls(floor, 0, high, plaster),
    onLeft(
      floor,
      high,
      door(wide / 2 - 17, high - 54, 54),
      level > 1 ? glass(8, 26, 20) + glass(wide - 28, 26, 20) : '',
    ),
    onRight(floor, high, glass(wide * 0.18, 24), glass(wide * 0.58, 24)),
    hip(floor, top, high, 34, '#d9614a'),
    block(top, high + 34, high + 42, '#b9503c'),
    standing('steaming-bowl', size, 0.48, 0.44, high + 32),
    level > 1 ? lamp(over(u0 - 0.04, v1 + 0.06, high + 2)) + lamp(over(u1 + 0.06, v0 - 0.04, high + 2)) : '',
    level > 1 ? rack(0.1, 0.93, 0.3) : '',
    level > 2 ? rack(0.62, 0.95, 0.28) : '',
  );
}

/** The storeys of the cake from below: radius, wall and icing. */
const storeys = [
  [0.3, '#fdebe6', '#f7b3c2'],
  [0.215, '#f6d3b0', '#fff3d6'],
  [0.14, '#fdebe6', '#c9e6cf'],
] as const;

/** One storey of the cake: a round wall under dripping icing. */
function tier(r: number, low: number, high: number, fill: string, top: string): string {
  const [x, y] = over(0.5, 0.5, high);
  const [rx, ry] = [r * 254 + 5, r * 127 + 4];
  const drops = 9;
  const edge = (i: number): readonly [number, number] => {
    const turn = Math.PI * (1 - i / drops);
    return [x + rx * Math.cos(turn), y + ry * Math.sin(turn)];
  };
  const drips = repeat(drops, (i) => {
    const [[a, b], [c, d]] = [edge(i), edge(i + 1)];
    const deep = 15 + (i % 2) * 9;
    return `C${a} ${b + deep} ${c} ${d + deep} ${c} ${d}`;
  });
  return (
    drum(0.5, 0.5, r, low, high, fill) + path(`M${x - rx} ${y}${drips}A${rx} ${ry} 0 0 0 ${x - rx} ${y}Z`, top, rim)
  );
}

/** A tea room built like a cake, one storey more with each picture. */
export function tea(level: Level): Picture {
  const [x, y] = over(0.5, 0.5);
  const front = y + 127 * 0.3;
  const top = 24 + level * 50;
  return town(
    'sand',
    drum(0.5, 0.5, 0.36, 0, 10, '#f0dcc0'),
    storeys
      .slice(0, level)
      .map(([r, wall, icing], i) => tier(r, 10 + i * 50, 74 + i * 50, wall, icing))
      .join(''),
    path(`M${x - 17} ${front - 9}v-34a17 15 0 0 1 34 0v34Z`, color.brownLight, rim),
    circle(x + 9, front - 26, 3.5, color.goldLight),
    box(x - 58, front - 52, 20, 24, 8, glow.window, rim),
    box(x + 38, front - 52, 20, 24, 8, glow.window, rim),
    at(x - 28 - level * 2, y - top - 44 - level * 4, emoji(level > 2 ? 'bubble-tea' : 'cherries', 56 + level * 4)),
    level > 1 ? standing('custard', 44, 0.44, 0.99) : '',
    level > 2 ? standing('shortcake', 46, 0.99, 0.46) : '',
  );
}

/** A low brick house with its fire outside, under a hood with a wide flue. */
export function grill(level: Level): Picture {
  const [u0, u1] = byLevel<readonly [number, number]>(level, [0.24, 0.8], [0.14, 0.86], [0.06, 0.92]);
  const floor: Floor = [u0, 0.1, u1, 0.5];
  const [wide, high] = [long(u1 - u0), 54 + level * 13];
  const pit: Floor = [u0 + 0.06, 0.64, u0 + 0.2 + level * 0.16, 0.86];
  const fires = level + 1;
  return town(
    'stone',
    walls(floor, 0, high, brick),
    onLeft(floor, high, counter(14, 20, 40, 28, 'oden'), door(wide - 46, high - 54, 54)),
    onRight(floor, high, glass(20, 24)),
    chimney(u0 + 0.16, 0.28, high, high + 70, 0.07),
    level > 1 ? chimney(u0 + 0.36, 0.28, high, high + 62, 0.07) : '',
    hip(floor, [u0 + 0.08, 0.3, u1 - 0.08, 0.3], high, 48, '#8d4a3a', 8),
    standing('meat-on-bone', 60 + level * 14, u1 - 0.18, 0.3, high + 38),
    block(pit, 0, 34, '#c9795c', '#4b3a34'),
    repeat(fires, (i) => standing('fire', 34, pit[0] + 0.07 + (i * (pit[2] - pit[0] - 0.12)) / (fires - 1), 0.74, 34)),
    repeat(fires * 2, (i) => {
      const [x, y] = over(pit[0] + 0.05 + (i * (pit[2] - pit[0] - 0.08)) / (fires * 2 - 1), 0.86, 38);
      return (
        line(`M${x + 20} ${y - 12}L${x - 12} ${y + 5}`, 4, color.brown) +
        oval(x + 4, y - 4, 8, 6, '#c4622d', outline(3))
      );
    }),
    level > 2 ? standing('oden', 52, 0.99, 0.66) : '',
  );
}

/** A long kitchen with four stoves and a chimney for each. */
export function secondKitchen(): Picture {
  const floor: Floor = [0.06, 0.24, 0.92, 0.72];
  const wide = long(0.86);
  return town(
    'sand',
    walls(floor, 0, 72, brick),
    onLeft(
      floor,
      72,
      repeat(4, (i) => stove(10 + i * (wide / 4), 34)),
    ),
    onRight(floor, 72, door(26, 18, 54)),
    gable(floor, 72, 58, '#e3a044', brick),
    repeat(4, (i) => chimney(0.14 + i * 0.215, 0.48, 118, 158, 0.04)),
    standing('pot-of-food', 50, 0.62, 0.98),
  );
}
