import { at, circle, color, flat, line, outline, oval, path } from '../draw.ts';
import { hair, type Person, skin } from './person.ts';

// All of a head is drawn from the neck at (0, 0) upwards.

/** Where the look is turned a little to the right. */
const turn = 14;

/** Heads are broad or long like those who wear them. */
export const headSize = ({ age, build }: Person): string =>
  age === 'child' ? '0.98 0.93' : { slim: '0.93 1.04', middle: '1 1', round: '1.07 0.97', broad: '1.03 1.02' }[build];

const jaw = { slim: 38, middle: 56, round: 74, broad: 70 };

export function face(who: Person): string {
  const fill = skin[who.skin];
  const [wide, chin] = [78, who.age === 'child' ? 60 : jaw[who.build]];
  const contour = `M${-wide} -80C${-wide} -132 -48 -158 0 -158C48 -158 ${wide} -132 ${wide} -80C${wide} -32 ${chin} -3 4 -3C${-chin} -3 ${-wide} -32 ${-wide} -80Z`;
  return (
    ear(-wide + 2, fill) +
    ear(wide - 2, fill) +
    path(contour, fill) +
    oval(turn - 54, -50, 14, 8.5, color.red, blush(who)) +
    oval(turn + 46, -50, 11, 8.5, color.red, blush(who)) +
    (who.freckles
      ? [-58, -48, -38, 48, 58, 66].map((x, i) => circle(x, i % 2 ? -56 : -50, 2.6, '#b06a3c', flat)).join('')
      : '') +
    (who.age === 'old' ? lines : '')
  );
}

const blush = ({ skin: tone }: Person) => ({
  ...flat,
  'fill-opacity': tone === 'deep' || tone === 'bronze' ? 0.45 : 0.34,
});

const ear = (x: number, fill: string) =>
  circle(x, -70, 14, fill) + path(`M${x - 4} -76q8 4 2 12`, 'none', { 'stroke-width': 3, 'stroke-opacity': 0.5 });

/** Laughter and weather around the eyes. */
const lines = path('M-60 -82l-9 -5M-60 -76l-10 1M70 -82l5 -4M70 -76l6 1M-30 -128Q12 -136 50 -128', 'none', {
  'stroke-width': 3,
  'stroke-opacity': 0.45,
});

/** What lies over the face: nose, mouth, beard, brows and glasses. The eyes have a part of their own. */
export const features = (who: Person) =>
  beard(who) +
  (who.beard === 'full' || who.beard === 'long' ? oval(13, -36, 30, 13, skin[who.skin], flat) : '') +
  mouths[who.mouth] +
  moustache(who) +
  noses[who.nose ?? 'small'](skin[who.skin]) +
  brows(who) +
  glasses(who);

const noses = {
  small: () => line('M17 -63Q24 -58 17 -55', 4, '#b0713f'),
  round: (fill: string) =>
    oval(18, -58, 12, 10, fill) + oval(20, -57, 9, 7, color.red, { ...flat, 'fill-opacity': 0.3 }),
  long: (fill: string) => path('M12 -78Q32 -58 24 -52Q16 -46 9 -53', fill, { 'stroke-width': 4 }),
};

const lip = '#6a3b24';
const mouths = {
  smile: line('M-4 -40Q13 -22 31 -40', 5, lip),
  calm: line('M2 -34Q14 -30 26 -34', 5, lip),
  smirk: line('M0 -33Q18 -27 32 -42', 5, lip),
  proud: line('M-4 -36Q13 -26 30 -36M-8 -40l5 5M34 -40l-5 5', 4.5, lip),
  oh: oval(14, -33, 8, 9, '#8c3b32', { 'stroke-width': 4 }),
  sad: line('M-3 -25Q14 -42 31 -25', 5, lip),
  grin: laugh(''),
  gap: laugh('M8 -42h9v9h-9z'),
};

function laugh(gap: string): string {
  return (
    path('M-12 -43Q13 -38 38 -43Q36 -14 13 -14Q-10 -14 -12 -43Z', '#8c3b32', { 'stroke-width': 4 }) +
    path('M-7 -40Q13 -36 33 -40L31 -32Q13 -28 -5 -32Z', color.white, flat) +
    path(gap, '#8c3b32', flat) +
    oval(13, -19, 13, 5, color.redLight, flat)
  );
}

function beard({ beard: kind, hair: tone }: Person): string {
  const fill = hair[tone];
  const frame = 'M-78 -76Q-64 -52 -36 -54Q10 -62 56 -54Q70 -56 78 -76';
  if (kind === 'long') return path(`${frame}Q84 -8 54 26Q34 60 8 78Q-22 58 -46 26Q-82 -8 -78 -76Z`, fill) + strands;
  if (kind === 'full') return path(`${frame}Q84 -20 46 4Q10 20 -34 4Q-84 -20 -78 -76Z`, fill);
  if (kind === 'stubble')
    return path(
      'M-70 -48Q-56 -34 -34 -34Q-20 -50 13 -51Q46 -50 58 -34Q66 -36 73 -48Q62 -18 36 -8Q6 -2 -34 -10Q-60 -20 -70 -48Z',
      fill,
      { ...flat, 'fill-opacity': 0.2 },
    );
  return '';
}

const strands = path('M-34 0Q-20 30 2 52M46 2Q36 28 18 48M8 10V40', 'none', {
  'stroke-width': 3,
  'stroke-opacity': 0.35,
});

function moustache({ beard: kind, hair: tone }: Person): string {
  const fill = hair[tone];
  if (kind === 'moustache' || kind === 'long')
    return path('M14 -50Q-4 -58 -30 -34Q-8 -30 14 -40Q38 -30 58 -34Q34 -58 14 -50Z', fill);
  if (kind === 'curled')
    return path(
      'M14 -48Q-8 -54 -22 -40Q-34 -32 -42 -46Q-40 -24 -20 -28Q0 -30 14 -40Q30 -30 48 -28Q68 -24 70 -46Q62 -32 50 -40Q36 -54 14 -48Z',
      fill,
    );
  return '';
}

function brows({ brows: kind = 'soft', hair: tone, eyes }: Person): string {
  if (kind === 'bushy') {
    const one = (x: number) =>
      path(`M${x - 19} -98Q${x} -118 ${x + 20} -100Q${x} -106 ${x - 19} -98Z`, hair[tone], { 'stroke-width': 4 });
    return one(turn - 34) + one(turn + 34);
  }
  const ink = tone === 'white' || tone === 'gray' ? '#8d8378' : '#4a3226';
  const up = eyes === 'happy' ? 4 : 0;
  const ways = {
    soft: `M-34 ${-101 - up}Q-20 ${-109 - up} -7 ${-102 - up}M35 ${-102 - up}Q48 ${-109 - up} 62 ${-101 - up}`,
    gentle: 'M-35 -99Q-22 -109 -8 -108M36 -108Q50 -109 63 -99',
    raised: 'M-34 -99Q-20 -105 -7 -99M34 -106Q49 -121 64 -108',
    stern: 'M-36 -106L-8 -98M36 -98L64 -106',
    worried: 'M-38 -97Q-22 -102 -9 -114M37 -114Q50 -102 66 -97',
  };
  return line(ways[kind], 6, ink);
}

function glasses({ glasses: kind }: Person): string {
  if (!kind) return '';
  const frame = { stroke: '#7a5230', 'stroke-width': 4.5 };
  const lens =
    kind === 'round'
      ? 'M-42 -76a22 22 0 1 0 44 0a22 22 0 1 0 -44 0M26 -76a22 22 0 1 0 44 0a22 22 0 1 0 -44 0'
      : 'M-40 -70h40q0 22 -20 22t-20 -22ZM28 -70h40q0 22 -20 22t-20 -22Z';
  return path(lens, '#ffffff55', frame) + path('M2 -76q12 -8 24 0M-42 -78l-32 -4M70 -78l8 -3', 'none', frame);
}

/** A hearing aid: the body behind the ear and the tube into it. */
export const aids = ({ aids: worn }: Person) =>
  worn
    ? [-79, 79]
        .map(
          (x) =>
            path(`M${x} -88q${x > 0 ? 14 : -14} 2 ${x > 0 ? 12 : -12} 20`, 'none', outline(9, color.brown)) +
            path(`M${x} -88q${x > 0 ? 14 : -14} 2 ${x > 0 ? 12 : -12} 20`, 'none', outline(5, color.jadeLight)) +
            circle(x, -70, 5, color.jadeLight, { 'stroke-width': 2.5 }),
        )
        .join('')
    : '';

/** Both eyes about (0, 0), to blink on their own. */
export function eyes({ eyes: kind, age }: Person): string {
  const size = age === 'child' ? 1.18 : age === 'old' ? 0.86 : 1;
  const pair = (one: string) => at(-34, 0, one, size) + at(34, 0, one, size);
  const ink = '#3a2a1e';
  const ball = oval(0, 0, 8.5, 12, ink) + circle(3, -5, 3.6, color.white) + circle(-3, 5, 1.8, '#ffffff99');
  if (kind === 'open') return pair(ball);
  if (kind === 'lashes')
    return (
      at(-34, 0, ball + line('M-8 -8l-8 -4M-9 -2l-7 0', 3.6, ink), size) +
      at(34, 0, ball + line('M8 -8l8 -4M9 -2l7 0', 3.6, ink), size)
    );
  if (kind === 'keen')
    return pair(ball + path('M-14 -16H14V-5Q0 -9 -14 -4Z', '#00000000') + line('M-13 -7Q0 -13 13 -7', 5, ink));
  if (kind === 'happy') return pair(line('M-12 5Q0 -12 12 5', 5.5, ink));
  if (kind === 'resting') return pair(line('M-13 -3Q0 10 13 -3M-11 3l-5 5M11 3l5 5M0 5v6', 4.5, ink));
  const lens =
    circle(0, 0, 23, '#4a4350', outline(5, '#7a5230')) + path('M-13 -8Q-8 -16 2 -16', 'none', outline(4, '#ffffff77'));
  return line('M-14 -4Q0 -12 14 -4M-56 -4l-32 -5M56 -4l8 -3', 5, '#7a5230') + at(-34, 0, lens) + at(34, 0, lens);
}
