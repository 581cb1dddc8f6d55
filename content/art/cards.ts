import {
  at,
  box,
  circle,
  color,
  emoji,
  icon,
  line,
  outline,
  oval,
  type Picture,
  type Pictures,
  path,
  picture,
  shape,
} from './draw.ts';
import { mix } from './recolour.ts';
import { lantern } from './street.ts';

const [width, height] = [168, 224];

/** The back of every card that is turned over. */
const back = picture(
  width,
  height,
  box(4, 4, width - 8, height - 8, 20, color.red, outline(6)),
  box(16, 16, width - 32, height - 32, 12, 'none', outline(4, '#ffd470')),
  circle(84, 112, 46, '#b93c29'),
  ...[0, 45, 90, 135].map((turn) => at(84, 112, line('M0 -56V-50M0 50V56', 6, '#ffd470'), 1, turn)),
  at(84, 78, lantern(0, 0, 0.78, color.gold)),
  ...[
    [32, 32],
    [136, 32],
    [32, 192],
    [136, 192],
  ].map(([x = 0, y = 0]) => circle(x, y, 6, '#ffd470')),
);

/** The front of a card: free in its middle for the prize, with pearls for its quality. */
const front = (fill: string, pearls: number): Picture =>
  picture(
    width,
    height,
    box(4, 4, width - 8, height - 8, 20, fill, outline(6)),
    box(16, 16, width - 32, height - 32, 12, mix(fill, '#fffef2', 0.82), outline(3, mix(fill, '#fffef2', 0.4))),
    oval(84, 182, 50, 12, fill, { 'fill-opacity': 0.45 }),
    ...Array.from({ length: pearls }, (_, i) =>
      circle(84 + (i - (pearls - 1) / 2) * 21, 208, 8, color.white, outline(3.5)),
    ),
  );

const qualities = ['#9ee380', '#7bb0ff', '#cb8ef1', '#f5b83d', '#e0604a'];

/** Drawn in lines, because pictures know no fonts. */
const letters: Record<string, string> = {
  R: 'M5 34V6H14Q23 7 22 14Q21 21 13 21H6M14 21L23 34',
  S: 'M22 9Q14 2 7 8Q3 16 13 19Q24 22 22 30Q16 38 5 31',
  U: 'M5 6V24Q6 34 14 34Q22 34 23 24V6',
  '+': 'M6 20H22M14 12V28',
};

const badge = (word: string, fill: string): Picture => {
  const wide = word.length * 28 + 24;
  const written = (stroke: string, thick: number) =>
    [...word].map((one, i) => at(12 + i * 28, 8, line(letters[one] ?? '', thick, stroke))).join('');
  return picture(
    wide,
    56,
    path(`M4 28L14 4H${wide - 14}L${wide - 4} 28L${wide - 14} 52H14Z`, fill, outline(5)),
    written(color.brownDark, 12),
    written(color.white, 6),
  );
};

const badges = ['R', 'SR', 'SSR', 'SSR+', 'UR'].map((word, i) =>
  badge(word, ['#8fa9b5', ...qualities.slice(1)][i] ?? ''),
);

/** The photographs that whirl past before a prize is shown. */
const photo = (fill: string, pearls: number) =>
  picture(
    260,
    320,
    box(5, 5, 250, 310, 24, color.cream, outline(7)),
    box(22, 22, 216, 230, 14, fill, outline(4)),
    ...Array.from({ length: pearls }, (_, i) => circle(130 + (i - (pearls - 1) / 2) * 34, 284, 12, fill, outline(4))),
  );

/** The lantern on them, white, so that the screen can give it any colour. */
const logo = picture(
  96,
  96,
  line('M48 6V16M48 80V90', 6, color.brown),
  oval(48, 48, 36, 30, color.white, outline(6)),
  line('M34 22Q24 48 34 74M62 22Q72 48 62 74', 4, color.brown),
  box(34, 12, 28, 10, 4, color.white, outline(5)),
  box(34, 74, 28, 10, 4, color.white, outline(5)),
);

const whirl = (fill: string) =>
  picture(
    200,
    200,
    circle(100, 100, 96, mix(fill, '#ffffff', 0.35)),
    ...Array.from({ length: 8 }, (_, i) =>
      at(100, 100, path('M0 0Q30 -46 4 -94Q62 -74 0 0Z', mix(fill, '#ffffff', 0.7)), 1, i * 45),
    ),
    circle(100, 100, 34, '#ffffff', { 'fill-opacity': 0.85 }),
  );

/** Round light that fades outwards. */
const light = (size: number, fill: string) =>
  picture(
    size,
    size,
    shape(
      'radialGradient',
      { id: 'light' },
      ...[
        [0, 1],
        [0.35, 0.8],
        [1, 0],
      ].map(([offset = 0, opacity = 0]) => shape('stop', { offset, 'stop-color': fill, 'stop-opacity': opacity })),
    ),
    circle(size / 2, size / 2, size / 2, 'url(#light)'),
  );

/** A prize, wrapped into a ball of paper and tied with a bow. */
const ball = picture(
  140,
  140,
  circle(70, 76, 56, color.jade, outline(7)),
  ...[-34, -14, 14, 34].map((bend) => line(`M70 22Q${70 + 2 * bend} 76 70 130`, 4, color.jadeLight)),
  path('M60 20H80V132H60Z', color.gold, outline(4)),
  at(36, -2, emoji('ribbon', 68)),
);

const trades = { cook: 'cooking', grower: 'seedling', runner: 'running-shoe', bookkeeper: 'abacus' };

export default Object.fromEntries([
  ['card/back.png', back],
  ['card/ball.png', ball],
  ['card/logo.png', logo],
  ['card/light.png', light(320, '#dff1ff')],
  ['card/flash.png', light(160, '#ffffff')],
  // Below the name and the trade on a person's card.
  [
    'card/band.png',
    picture(168, 60, path('M0 0H168V48Q168 60 156 60H12Q0 60 0 48Z', color.cream), line('M0 1H168', 3, color.brown)),
  ],
  ...qualities.flatMap((fill, i) => [
    [`card/front_${i + 1}.png`, front(fill, i + 1)],
    [`card/badge_${i + 1}.png`, badges[i]],
    [`card/photo_${i + 1}.png`, photo(fill, i + 1)],
    [`card/whirl_${i + 1}.png`, whirl(fill)],
  ]),
  ['kit/card_bronze.png', front('#c98a52', 1)],
  ['kit/card_silver.png', front('#aebbc6', 2)],
  ['kit/card_gold.png', front(color.gold, 3)],
  ...Object.entries(trades).map(([name, sign]) => [`card/${name}.png`, icon(sign, 64)]),
]) satisfies Pictures;
