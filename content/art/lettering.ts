import { at, outline, path, shape } from './draw.ts';

/** The game's name in letters of its own. Each is the way of a round brush. */

/** A letter over a base line of y = 0, and how far the next one begins to its right. */
const latin = {
  S: ['M68 -100Q58 -124 34 -124Q4 -124 4 -94Q4 -70 36 -64Q72 -57 72 -31Q72 0 37 0Q10 0 0 -24', 117],
  n: ['M0 0V-84M0 -46Q6 -84 33 -84Q62 -84 62 -50V0', 108],
  a: ['M66 -82V0M66 -42Q66 -84 33 -84Q0 -84 0 -42Q0 0 33 0Q66 0 66 -42', 112],
  c: ['M62 -68Q52 -84 34 -84Q0 -84 0 -42Q0 0 34 0Q52 0 63 -17', 102],
  k: ['M0 -128V0M58 -84L4 -38M24 -54L62 0', 100],
  T: ['M0 -116Q46 -128 92 -116M46 -121V0', 102],
  o: ['M36 -84Q72 -84 72 -42Q72 0 36 0Q0 0 0 -42Q0 -84 36 -84Z', 117],
  w: ['M0 -84L24 0L50 -70L76 0L100 -84', 145],
} as const;

/** A sign in a square of 100, and the width of its brush: many strokes need a fine one. */
const chinese = {
  小: ['M50 10V80Q50 92 34 88M24 36Q20 56 8 70M76 36Q80 56 93 70', 15],
  吃: ['M8 28H32V68H8ZM60 8Q56 24 42 36M56 25H94M52 46H84Q58 66 54 80Q52 92 66 92H86Q95 92 94 78', 11],
  镇: [
    'M21 5Q16 22 3 34M19 21H39M10 40H37M4 59H39M23 40V90L39 79M50 14H100M75 3V28M57 28H93V68M57 28V68M57 41H93M57 54H93M47 68H103M63 81L50 96M87 81L100 96',
    10,
  ],
  鎮: [
    'M24 3Q17 20 1 32M24 3Q31 18 45 27M14 37H35M6 53H43M24 37V89M8 66L11 77M41 66L37 77M2 90H46M57 14H101M79 3V28M63 28H95V68M63 28V68M63 41H95M63 54H95M55 68H104M68 81L56 96M90 81L102 96',
    9.5,
  ],
} as const;

interface Letter {
  readonly way: string;
  readonly width: number;
  readonly place: readonly [x: number, y: number, size: number, turn: number];
}

/** Letters in a line, which dance a little. */
function line(letters: readonly (keyof typeof latin)[], left: number, y: number, size: number): Letter[] {
  let x = left;
  return letters.map((letter, i) => {
    const [way, step] = latin[letter];
    const place = [x, y + ([0, 5, -4][i % 3] as number), size, [-4, 3, -2, 4][i % 4] as number] as const;
    x += step * size;
    return { way, width: 26, place };
  });
}

const sign = (name: keyof typeof chinese, x: number, y: number, turn: number): Letter => {
  const [way, width] = chinese[name];
  return { way, width, place: [x, y, 1.8, turn] };
};

/** From below: the dark rim, the red board and the light letter, each with its lower edge. */
const layers = [
  { stroke: '#3b2a20', wider: 30, lower: 10 },
  { stroke: '#3b2a20', wider: 30, lower: 0 },
  { stroke: '#d9503a', wider: 13, lower: 8 },
  { stroke: '#d9503a', wider: 13, lower: 0 },
  { stroke: '#f7c469', wider: 0, lower: 2 },
  { stroke: '#fff3cf', wider: -5, lower: -1 },
];

const drawn = (letters: readonly Letter[]): string =>
  layers
    .map(({ stroke, wider, lower }) => {
      const ways = letters.map(({ way, width, place: [x, y, size, turn] }) =>
        at(x, y + lower, path(way, 'none', { 'stroke-width': +(width + wider / size).toFixed(1) }), size, turn),
      );
      return shape('g', outline(1, stroke), ...ways);
    })
    .join('');

const inChinese = (town: '镇' | '鎮') =>
  drawn([sign('小', 165, 74, -3), sign('吃', 372, 74, 3), sign('小', 165, 272, 2), sign(town, 372, 272, -2)]);

const inOneLine = (town: '镇' | '鎮') =>
  drawn([sign('小', 0, 0, -3), sign('吃', 205, 0, 3), sign('小', 410, 0, 2), sign(town, 615, 0, -2)]);

/** The name in one line, by the column of its language in the text tables, with some room in a width of 420. */
export const lines = {
  china: at(64, 25, inOneLine('镇'), 0.36),
  tc: at(64, 25, inOneLine('鎮'), 0.36),
  english: at(
    36,
    78,
    drawn([...line(['S', 'n', 'a', 'c', 'k'], 0, 0, 1), ...line(['T', 'o', 'w', 'n'], 568, 0, 1)]),
    0.345,
  ),
};

/** The name in the languages of the first page, for the width of the stage. */
export const names = {
  en: drawn([...line(['S', 'n', 'a', 'c', 'k'], 106, 226, 1.02), ...line(['T', 'o', 'w', 'n'], 131, 424, 1.1)]),
  'zh-Hans': inChinese('镇'),
  'zh-Hant': inChinese('鎮'),
};
