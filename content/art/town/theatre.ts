import { at, box, circle, color, emoji, line, type Picture, path } from '../draw.ts';
import { hip, lamp, ridgeOf, sign } from './parts.ts';
import {
  area,
  block,
  dim,
  type Floor,
  grown,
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
} from './plot.ts';

const low = 34;
const high = 132;
const red = '#c9483a';

/** The floor of the stage on its base of stone. */
function boards(stage: Floor, stone: string): string {
  const [u0, v0, u1, v1] = stage;
  const seams = repeat(6, (i) => {
    const v = v0 + ((i + 1) * (v1 - v0)) / 7;
    return line(`M${over(u0 + 0.01, v, low).join(' ')}L${over(u1 - 0.01, v, low).join(' ')}`, 2.5, '#b98650');
  });
  return block(grown(stage, 0.03), 0, 12, stone) + block(stage, 12, low, '#b98650', '#dcae74') + seams;
}

/** The two walls behind the stage, seen from inside. */
function backdrop([u0, v0, u1, v1]: Floor, fill: string): string {
  const left = area(over(u0, v0, low), over(u0, v1, low), over(u0, v1, high), over(u0, v0, high));
  const right = area(over(u0, v0, low), over(u1, v0, low), over(u1, v0, high), over(u0, v0, high));
  return path(left, fill, rim) + path(left, color.dusk, dim) + path(right, fill, rim);
}

/** A curtain drawn aside: it hangs from the roof and is tied to its post. */
const curtain =
  path('M2 0h56q-6 48 -42 58q-4 16 2 34h-16Z', '#e0604a', rim) +
  line('M20 4q0 34 -8 50M38 4q-4 32 -20 48', 3, '#b5402f');

const steps = [0, 1].map((i) => block([0.38, 0.86, 0.62, 0.97 - i * 0.05], 0, 12 + i * 11, '#d9cfb8')).join('');

/** The town's stage: open on two sides, under a great roof that turns up at its corners. */
export function theatre(level: Level): Picture {
  const by = level > 1 ? 0.14 : 0.2;
  const stage: Floor = [by, by, 1 - by, 1 - by];
  const [u0, v0, u1, v1] = stage;
  const upper = grown(stage, -0.18);
  const tiles = '#9a6fb0';
  const roof =
    level < 3
      ? hip(stage, ridgeOf(stage), high, 84 + level * 9, tiles, 30)
      : hip(stage, upper, high, 40, tiles, 30) +
        block(upper, high + 40, high + 74, '#f4e6f2') +
        hip(upper, ridgeOf(upper), high + 66, 56, tiles, 18);
  return town(
    'stone',
    boards(stage, '#d9cfb8'),
    backdrop(stage, '#f7dfae'),
    level > 1 ? steps : '',
    post(u0, v1, low, high, red, 12) + post(u1, v0, low, high, red, 12),
    onLeft(stage, high, curtain),
    onRight(stage, high, at(long(v1 - v0), 0, curtain, '-1 1')),
    standing('woman-dancing', 62, 0.38, 0.7, low),
    standing('drum', 46, 0.7, 0.36, low),
    level > 1 ? standing('violin', 44, 0.8, 0.52, low) : '',
    post(u1, v1, low, high + 16, red, 13),
    roof,
    // On the left, clear of the bubble over the house.
    sign(over(0.5, v1 + 0.07, high + 14), 'performing-arts', 54),
    level > 1 ? lamp(over(0.07, 0.93, high + 18)) + lamp(over(0.93, 0.07, high + 18)) : '',
    level > 2 ? standing('red-paper-lantern', 46, 0.14, 0.98) + standing('red-paper-lantern', 46, 0.98, 0.14) : '',
  );
}

const gray = '#a79a8c';

const hole = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    path('M-26 -8L-10 -20L4 -10L22 -16L28 4L10 16L-6 8L-22 14Z', '#4a3a2c', rim) +
      line('M-18 4L16 -8M-8 10L8 -14', 5, '#8a6238'),
    size,
  );

const plank = (x: number, y: number, turn: number) =>
  at(
    x,
    y,
    box(-34, -6, 68, 12, 2, '#c99a62', rim) + circle(-26, 0, 2.5, color.brown) + circle(26, 0, 2.5, color.brown),
    1,
    turn,
  );

/** The same stage before anybody cared: holes in its roof, loose planks and weeds. */
export function brokenTheatre(): Picture {
  const stage: Floor = [0.2, 0.2, 0.8, 0.8];
  const [x, y] = over(0.5, 0.5, high);
  return town(
    'gravel',
    boards(stage, '#c4bba8'),
    backdrop(stage, '#cdbf9f'),
    at(x + 22, y + 26, emoji('spider-web', 46)),
    plank(x - 40, y + 92, 20),
    post(0.2, 0.8, low, high - 16, gray, 12) +
      post(0.8, 0.2, low, high, gray, 12) +
      post(0.8, 0.8, low, high, gray, 13),
    at(0, 0, hip(stage, ridgeOf(stage), high - 4, 92, '#8d8296', 26), 1, -3.5),
    hole(x - 62, y + 8, 1) + hole(x + 66, y - 4, 0.8) + hole(x - 14, y - 50, 0.62),
    plank(x + 20, y + 26, 24),
    plank(x - 92, y + 150, 34) + plank(x - 70, y + 158, -12) + plank(x + 92, y + 146, -30),
    standing('herb', 40, 0.06, 0.86) + standing('herb', 46, 0.97, 0.3) + standing('seedling', 36, 0.97, 0.86),
  );
}
