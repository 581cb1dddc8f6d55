import { portrait } from '../skeletons/otterParts.ts';
import { at, box, circle, color, line, outline, oval, type Pictures, path, picture, shape } from './draw.ts';

/** What the skill games share: how the rounds went, hearts, bubbles, and the dial with its needle. */

const size = 84;
const token = (fill: string, edge: string, ...shapes: string[]) =>
  picture(size, size, circle(42, 45, 37, edge, outline(4)), circle(42, 40, 37, fill, outline(4)), ...shapes);

const star = 'M42 15L50 32L68 34L54 47L58 65L42 56L26 65L30 47L16 34L34 32Z';

/** The otter looks out of a round window. */
const window = shape('clipPath', { id: 'window' }, circle(42, 40, 35, '#000'));

const rounds = {
  won: token(color.goldLight, '#c98a1e', path(star, color.white, outline(5, '#c98a1e'))),
  lost: token('#d9d4c6', '#a39c8a', line('M30 28L54 52M54 28L30 52', 10, '#8d8674')),
  now: token(
    '#dff0e0',
    color.jadeDark,
    shape('defs', {}, window),
    shape('g', { 'clip-path': 'url(#window)' }, at(5, 6, portrait, 0.32)),
  ),
  wait: token(color.cream, '#dcc98f', path(star, '#fffef2', outline(4, '#b99a5c'))),
};

/** Its tip lies above 61, where the mask of an empty one begins. */
const heart = 'M38 57C12 42 2 31 4 20C7 4 28 1 38 17C48 1 69 4 72 20C74 31 64 42 38 57Z';
const hearts = {
  heart: picture(76, 68, path(heart, '#ee5f6b', outline(5)), line('M16 24Q18 13 28 13', 6, '#ffc1c4')),
  heart_empty: picture(76, 68, path(heart, '#fff6df', outline(5))),
};

/** A thought to hold words: friendly ones are round and bright, gloomy ones are clouds, stubborn ones have a chain. */
const dents = Array.from({ length: 12 }, (_, i) => {
  const turn = ((i + 0.5) / 12) * 2 * Math.PI;
  return `${Math.round(100 + 91 * Math.cos(turn))} ${Math.round(69 + 52 * Math.sin(turn))}`;
});
const cloud = `M${dents.at(-1)}${dents.map((end) => `A30 30 0 0 1 ${end}`).join('')}Z`;
const bubbles = {
  good: picture(
    200,
    140,
    oval(100, 68, 93, 61, '#fff8cf', outline(6, '#e0a93a')),
    line('M42 34Q56 20 80 17', 6, color.white),
    circle(168, 118, 12, '#fff8cf', outline(5, '#e0a93a')),
  ),
  bad: picture(200, 140, path(cloud, '#d9d5ea', outline(6, '#7d7799')), line('M50 32Q58 24 72 22', 6, '#f1eff9')),
  bad_strong: picture(
    200,
    140,
    path(cloud, '#b9b1d6', outline(8, '#544d78')),
    path(cloud, 'none', { ...outline(3, '#f5b83d'), 'stroke-dasharray': '9 9' }),
    line('M50 34Q58 26 72 24', 6, '#ddd8ee'),
  ),
};

/** A half board of 400 × 210 whose middle is the middle of its lower edge; the field of 170 pixels is drawn on it. */
const tick = (turn: number) =>
  at(210, 212, line(turn % 30 ? 'M0 -184V-176' : 'M0 -188V-172', turn % 30 ? 4 : 7, '#c9a15c'), 1, turn);
const dial = {
  dial: picture(
    420,
    232,
    path('M8 212A202 202 0 0 1 412 212V224H8Z', '#cf9f5e', outline(6)),
    path('M12 210A198 198 0 0 1 408 210Z', '#f0cf98', outline(4)),
    path('M40 210A170 170 0 0 1 380 210Z', '#fffaf0', outline(4, '#c9a15c')),
    ...Array.from({ length: 11 }, (_, i) => tick(-75 + i * 15)),
  ),
  /** It turns about (24, 176). */
  needle: picture(
    48,
    200,
    path('M24 6L40 44L29 40V176H19V40L8 44Z', color.red, outline(5)),
    circle(24, 176, 19, color.gold, outline(5)),
    circle(24, 176, 7, color.brown),
  ),
  /** A kitchen wall behind the otter. */
  backdrop: picture(
    480,
    310,
    box(4, 4, 472, 302, 38, '#fdeac3', outline(5)),
    path('M7 232H473V268Q473 303 438 303H42Q7 303 7 268Z', '#e3b980', outline(4)),
    box(32, 40, 96, 104, 14, '#cfeaf0', outline(5)),
    line('M80 40V144M32 92H128', 5, color.brown),
    line('M346 66H454', 13, color.brownLight),
    ...[
      [366, 18, '#d59a5b'],
      [402, 13, '#a9b7bd'],
      [436, 18, '#e8705a'],
    ].map(
      ([x, r, fill]) =>
        line(`M${x} 66V88`, 5, color.brown) + circle(Number(x), 88 + Number(r), Number(r), `${fill}`, outline(4)),
    ),
  ),
};

export default Object.fromEntries(
  Object.entries({ ...rounds, ...hearts, ...bubbles, ...dial }).map(([name, drawn]) => [`game/${name}.png`, drawn]),
) satisfies Pictures;
