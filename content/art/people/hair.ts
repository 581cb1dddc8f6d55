import { circle, color, line, path } from '../draw.ts';
import { hair, type Person } from './person.ts';

/** The crown of the head from ear to ear; each way of wearing it adds the line above the forehead. */
const crown = 'M-83 -72Q-94 -176 0 -176Q94 -176 83 -72';

const tops = {
  parted: `${crown}Q72 -86 68 -112Q8 -112 -30 -146Q-44 -112 -68 -104Q-70 -84 -83 -72Z`,
  swept: `${crown}Q70 -84 64 -110Q34 -106 12 -130Q-20 -100 -60 -106Q-68 -84 -83 -72Z`,
  fringe: `${crown}Q74 -84 72 -106Q46 -112 40 -104Q12 -114 -4 -104Q-34 -114 -44 -104Q-60 -110 -72 -104Q-74 -84 -83 -72Z`,
  tousled: `${crown}Q74 -84 70 -110L46 -104L38 -122L12 -102L-2 -122L-30 -102L-42 -120L-64 -104Q-70 -84 -83 -72Z`,
  back: `${crown}Q72 -92 64 -118Q40 -142 0 -142Q-42 -142 -64 -118Q-72 -92 -83 -72Z`,
};

const fine = { 'stroke-width': 3.5, 'stroke-opacity': 0.4 };
const ribbon = (d: string) => line(d, 9, color.red);

/** The same on the left and on the right. */
const both = (draw: (side: number) => string) => draw(-1) + draw(1);

const loop = (s: number, width: number, fill: string) =>
  line(`M${s * 10} -166Q${s * 20} -232 ${s * 56} -222Q${s * 88} -208 ${s * 62} -150`, width, fill);

const backs = {
  bun: (fill: string) => circle(-8, -188, 34, fill) + path('M-26 -196Q-8 -208 12 -196', 'none', fine),
  knot: (fill: string) => circle(0, -182, 23, fill),
  buns: (fill: string) =>
    both((s) => circle(s * 65, -170, 30, fill) + ribbon(`M${s * 65 - 20} -146Q${s * 65} -134 ${s * 65 + 20} -146`)),
  loops: (fill: string) => both((s) => loop(s, 30, color.brown) + loop(s, 20, fill)) + circle(0, -184, 22, fill),
  long: (fill: string) => path('M-84 -100Q-116 -20 -100 44Q-60 66 0 62Q60 66 100 44Q116 -20 84 -100Z', fill),
  bob: (fill: string) => path('M-84 -104Q-112 -40 -94 4Q-60 20 0 16Q60 20 94 4Q112 -40 84 -104Z', fill),
  tail: (fill: string) =>
    path('M-40 -166Q-136 -176 -138 -96Q-136 -52 -114 -30Q-112 -74 -92 -104Q-74 -130 -40 -140Z', fill) +
    ribbon('M-62 -166Q-74 -152 -68 -138'),
  braid: () => '',
};

/** What stands behind the face. */
export function behind({ back, top, hair: tone }: Person): string {
  const fill = hair[tone];
  const sides = {
    crown: both((s) => path(`M${s * 60} -110Q${s * 104} -126 ${s * 102} -84Q${s * 108} -52 ${s * 74} -46Z`, fill)),
    curls: both((s) => circle(s * 92, -96, 25, fill) + circle(s * 78, -62, 25, fill)),
    tousled: path('M-26 -168Q-30 -190 -8 -196Q-8 -186 0 -182Q6 -202 30 -196Q18 -186 24 -168Z', fill),
  };
  return (back ? backs[back](fill) : '') + (top in sides ? sides[top as keyof typeof sides] : '');
}

const braid = (fill: string) =>
  [-34, -8, 18, 44].map((y, i) => circle(86 + i * 2, y, 19 - i * 1.5, fill)).join('') +
  path('M94 62l-12 24h24Z', fill) +
  ribbon('M84 62h20');

/** Locks that fall before the ears. */
const locks = (fill: string) =>
  both((s) =>
    path(`M${s * 84} -96Q${s * 96} -44 ${s * 82} -8Q${s * 67} -20 ${s * 69} -58Q${s * 71} -84 ${s * 63} -104Z`, fill),
  );

const curl = (x: number, y: number, fill: string) =>
  circle(x, y, 27, fill) + path(`M${x - 10} ${y + 4}a11 11 0 1 1 16 8`, 'none', fine);

const curls = (fill: string) =>
  both((s) => curl(s * 74, -124, fill) + curl(s * 53, -152, fill)) +
  both((s) => curl(s * 22, -168, fill) + curl(s * 42, -129, fill)) +
  curl(-4, -138, fill);

/** Hair that falls over the forehead and before the shoulders. */
export function above({ top, back, hair: tone }: Person): string {
  const fill = hair[tone];
  const front = back === 'braid' ? braid(fill) : back === 'bob' || back === 'long' ? locks(fill) : '';
  if (top === 'crown') return front;
  if (top === 'curls') return front + curls(fill);
  return (
    front +
    path(tops[top], fill) +
    path('M-50 -158Q-70 -140 -76 -108M44 -160Q68 -142 74 -110M22 -168Q44 -156 54 -132', 'none', fine) +
    line('M-52 -146Q-36 -160 -12 -162', 7, '#ffffff3c')
  );
}
