import { at, type Pictures, path, picture } from './draw.ts';
import handiwork from './handiwork.ts';
import pairs from './pairs.ts';
import rounds from './rounds.ts';

/** What each game of skill looks like, for the list of games. */

const all: Pictures = { ...rounds, ...pairs, ...handiwork };
const part = (name: string, x: number, y: number, scale: number, turn = 0) =>
  at(x, y, all[`game/${name}.png`]?.shapes ?? '', scale, turn);

const sign = (...shapes: string[]) => picture(336, 192, at(0, 0, shapes.join(''), 2));

export default {
  'game/sign/arrow.png': sign(
    part('dial', 0, 2, 0.4),
    path('M84 86L62 24Q84 16 106 24Z', '#b3e58d'),
    at(84, 86, part('needle', -24, -176, 1), 0.4, 12),
  ),
  'game/sign/tapping.png': sign(part('handiwork/sugar_3', 36, 0, 0.228)),
  'game/sign/matching.png': sign(part('pairs/10801', 14, 8, 0.44, -8), part('pairs/back', 86, -2, 0.44, 8)),
  'game/sign/bubbles.png': sign(part('bad', 0, 0, 0.5), part('good', 62, 24, 0.5)),
} satisfies Pictures;
