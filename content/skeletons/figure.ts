import { box, circle, color, line, outline, oval, path, picture } from '../art/draw.ts';
import type { Part, Skeleton } from './skeleton.ts';

/** How a person of the town looks. */
export interface Look {
  readonly skin: string;
  readonly hair: string;
  readonly head: 'buns' | 'short' | 'hat';
  readonly coat: string;
  readonly apron: string;
  readonly trousers: string;
}

const rim = outline(5);

/** The parts of a figure some 400 pixels high that looks a little to the right. */
const parts = (look: Look): Record<string, Part> => ({
  arm: {
    joint: [24, 22],
    picture: picture(
      48,
      104,
      circle(25, 86, 12, look.skin, rim),
      path('M8 22Q8 5 24 5Q40 5 40 22L38 76Q25 84 11 76Z', look.coat, rim),
      path('M12 66Q25 73 37 66', 'none', outline(4, '#ffffff66')),
    ),
  },
  leg: {
    joint: [28, 14],
    picture: picture(
      64,
      112,
      path('M10 8H46L43 88H13Z', look.trousers, rim),
      path('M9 106Q7 84 24 84H40Q59 88 59 106Z', color.brownDark, rim),
      path('M16 105H52', 'none', outline(4, color.brownLight)),
    ),
  },
  body: {
    joint: [70, 122],
    picture: picture(
      140,
      140,
      path('M36 12Q70 0 104 12Q122 26 126 118Q70 144 14 118Q18 26 36 12Z', look.coat, rim),
      path('M44 50H100L112 118Q74 134 34 120Z', look.apron, outline(4)),
      line('M46 50L54 14M98 50L90 14', 6, look.apron),
      box(56, 82, 38, 26, 9, '#00000000', outline(4, color.brownLight)),
    ),
  },
  head: { joint: [115, 212], picture: picture(230, 224, behind(look), face(look), above(look)) },
  eyes: { joint: [50, 14], picture: picture(100, 28, eye(16), eye(84)) },
});

const eye = (x: number) => oval(x, 14, 8.5, 12, '#3a2a1e') + circle(x + 3, 9, 3.5, color.white);

const face = (look: Look) =>
  circle(40, 140, 14, look.skin, rim) +
  circle(190, 140, 14, look.skin, rim) +
  path('M36 128Q36 54 115 54Q194 54 194 128Q194 208 115 208Q36 208 36 128Z', look.skin, rim) +
  oval(74, 164, 15, 9, color.red, { 'fill-opacity': 0.35 }) +
  oval(170, 164, 13, 9, color.red, { 'fill-opacity': 0.35 }) +
  line('M112 168Q125 182 138 168', 5, color.brownDark);

/** What stands behind the face. */
const behind = ({ head, hair }: Look) =>
  head === 'buns'
    ? [50, 180]
        .map((x) => circle(x, 42, 30, hair, rim) + line(`M${x - 20} 66Q${x} 78 ${x + 20} 66`, 9, color.red))
        .join('')
    : '';

/** Hair and what is worn on it. */
function above({ head, hair }: Look): string {
  const fringe =
    head === 'buns'
      ? 'M32 132Q26 40 115 40Q204 40 198 132Q184 122 178 100Q150 106 128 84Q96 112 56 104Q48 122 32 132Z'
      : 'M32 134Q24 38 115 38Q206 38 198 134Q186 126 184 102L160 108L152 90L126 108L112 88L84 108L72 92L50 106Q46 126 32 134Z';
  const shine = path('M62 66Q80 54 102 53', 'none', outline(7, '#ffffff44'));
  if (head !== 'hat') return path(fringe, hair, rim) + shine;
  return (
    path(fringe, hair, rim) +
    path('M50 70Q18 56 34 30Q50 10 76 20Q96 -4 128 10Q166 0 186 24Q212 46 180 70Z', color.white, rim) +
    path('M50 66Q115 50 180 66L178 92Q115 76 52 92Z', color.white, rim) +
    path('M92 50Q90 36 94 28M140 50Q144 36 140 28', 'none', outline(4, color.grayLight))
  );
}

const wave =
  (size: number, turns = 1, late = 0) =>
  (t: number) =>
    size * Math.sin(2 * Math.PI * (turns * t - late));

/** A bob upwards, `turns` times in one round. */
const bob =
  (size: number, turns = 1) =>
  (t: number): [number, number] => [0, size * Math.abs(Math.sin(Math.PI * turns * t))];

/** Open eyes that close for a moment before the round ends. */
const blink = (t: number): [number, number] => [1, t > 0.88 && t < 0.96 ? 0.1 : 1];

/** Stands, runs and cheers. */
export const figure = (look: Look): Skeleton => ({
  width: 230,
  height: 400,
  bones: [
    { name: 'root', x: 0, y: 0 },
    { name: 'hips', parent: 'root', x: 0, y: 92 },
    { name: 'body', parent: 'hips', x: 0, y: -8 },
    { name: 'head', parent: 'body', x: 0, y: 104 },
    { name: 'eyes', parent: 'head', x: 14, y: 76 },
    { name: 'arm_back', parent: 'body', x: 44, y: 92 },
    { name: 'arm_front', parent: 'body', x: -44, y: 92 },
    { name: 'leg_back', parent: 'hips', x: 24, y: 0 },
    { name: 'leg_front', parent: 'hips', x: -24, y: 0 },
  ],
  slots: [
    { bone: 'arm_back', part: 'arm' },
    { bone: 'leg_back', part: 'leg' },
    { bone: 'leg_front', part: 'leg' },
    { bone: 'body', part: 'body' },
    { bone: 'arm_front', part: 'arm' },
    { bone: 'head', part: 'head' },
    { bone: 'eyes', part: 'eyes' },
  ],
  parts: parts(look),
  animations: {
    Idle: {
      seconds: 3,
      moves: {
        body: { stretch: (t) => [1, 1 + wave(0.012)(t)] },
        head: { turn: wave(1.5, 1, 0.2) },
        eyes: { stretch: blink },
        arm_back: { turn: (t) => 12 + wave(3, 1, 0.1)(t) },
        arm_front: { turn: (t) => -12 + wave(-3, 1, 0.1)(t) },
      },
    },
    Run: {
      seconds: 0.6,
      moves: {
        hips: { shift: bob(12, 2) },
        body: { turn: () => -6 },
        head: { turn: wave(2, 2) },
        arm_back: { turn: wave(42) },
        arm_front: { turn: wave(-42) },
        leg_back: { turn: wave(-38) },
        leg_front: { turn: wave(38) },
      },
    },
    Cheer: {
      seconds: 0.8,
      moves: {
        root: { shift: bob(34) },
        head: { turn: wave(5) },
        arm_back: { turn: (t) => 128 + wave(14, 2)(t) },
        arm_front: { turn: (t) => -128 + wave(-14, 2)(t) },
        leg_back: { turn: (t) => 10 * Math.sin(Math.PI * t) },
        leg_front: { turn: (t) => -10 * Math.sin(Math.PI * t) },
      },
    },
  },
});
