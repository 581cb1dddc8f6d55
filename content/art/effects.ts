import { at, box, circle, color, line, outline, type Pictures, path, picture, shape } from './draw.ts';

/** Rays of light that fade outwards. */
function rays(size: number, count: number, fill: string) {
  const [middle, half] = [size / 2, Math.PI / count / 2];
  const stops = [
    [0, 0.95],
    [0.45, 0.5],
    [1, 0],
  ];
  const fade = stops.map(([offset = 0, opacity = 0]) =>
    shape('stop', { offset, 'stop-color': fill, 'stop-opacity': opacity }),
  );
  const ray = (i: number) => {
    const turn = (2 * Math.PI * i) / count;
    const tip = (angle: number) => `${middle + middle * Math.cos(angle)} ${middle + middle * Math.sin(angle)}`;
    return `M${middle} ${middle}L${tip(turn - half)}L${tip(turn + half)}Z`;
  };
  return picture(
    size,
    size,
    shape('defs', {}, shape('radialGradient', { id: 'fade' }, ...fade)),
    circle(middle, middle, middle, 'url(#fade)', { 'fill-opacity': 0.55 }),
    path(Array.from({ length: count }, (_, i) => ray(i)).join(''), 'url(#fade)'),
  );
}

const star = 'M25 4L32 21L47 25L35 36L38 55L25 45L12 55L15 36L3 25L18 21Z';

/** A shield between two twigs; the number of the level stands on it. */
const level = picture(
  320,
  240,
  ...[-1, 1].map((way) =>
    at(
      160 - way * 34,
      130,
      line('M70 86Q128 54 126 -26', 7, color.jadeDark) +
        [0, 1, 2, 3, 4]
          .map((i) =>
            at(88 + i * 10, 74 - i * 24, path('M0 0Q10 -26 34 -24Q30 4 0 0Z', color.jade, outline(4)), 1, -i * 12),
          )
          .join(''),
      `${way} 1`,
    ),
  ),
  path('M160 14L238 40V118Q238 186 160 224Q82 186 82 118V40Z', color.gold, outline(7)),
  path('M160 36L218 56V118Q218 168 160 200Q102 168 102 118V56Z', color.cream, outline(4)),
);

/** A small burst for what is new. */
const news = picture(
  64,
  64,
  ...[0, 22.5, 45, 67.5].map((turn) => at(32, 32, box(-20, -20, 40, 40, 7, color.focus), 1, turn)),
  line('M32 18V34', 7, color.white),
  circle(32, 45, 4, color.white),
);

export default {
  'effect/glow.png': rays(480, 12, '#ffe08a'),
  'effect/rays.png': rays(560, 18, '#ffd470'),
  'effect/star.png': picture(50, 60, path(star, color.gold, outline(3)), line('M18 25L22 23', 4, color.goldLight)),
  'effect/level.png': level,
  'effect/news.png': news,
} satisfies Pictures;
