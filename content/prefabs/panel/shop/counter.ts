import {
  amount,
  type Common,
  color,
  inside,
  type LabelOptions,
  label,
  layers,
  meadow,
  type Part,
  ui,
} from '../../kit/index.ts';

const { width } = inside;
const HEIGHT = 214;

/** What the player can pay with. */
export const slot = (
  name: string,
  sign: string,
  [x, y, wide]: readonly [number, number, number],
  ...more: readonly Part[]
): Part => {
  const part = amount(name, { width: wide, height: 72 });
  const [icon, count] = part.nodes ?? [];
  const nodes = [{ ...icon, skin: `resources/image/item/${sign}.png` } as Part, count as Part, ...more];
  return { ...part, x, y, nodes };
};

/** Little flags on a string, from the keeper to the end of the counter. */
const FLAGS = 11;
const string = (i: number): readonly [number, number] => [
  204 + (i * (width - 220)) / FLAGS,
  14 + 18 * Math.sin((i * Math.PI) / FLAGS),
];
const flag = (i: number): number[] => {
  const [[x1, y1], [x2, y2]] = [string(i), string(i + 1)];
  return [x1 + 5, y1, x2 - 5, y2, (x1 + x2) / 2, (y1 + y2) / 2 + 30].map(Math.round);
};
const flags: Part = {
  type: 'Shape',
  width,
  height: HEIGHT,
  drawings: [
    ...[color.redLight, color.jadeLight, color.goldLight].map((fill, first) => ({
      polygons: Array.from({ length: FLAGS }, (_, i) => flag(i)).filter((_, i) => i % 3 === first),
      fill,
      stroke: color.brown,
      strokeWidth: 3,
    })),
    { lines: [Array.from({ length: FLAGS + 1 }, (_, i) => string(i)).flat()], stroke: color.brown, strokeWidth: 4 },
  ],
};

/** Somebody of the town on a plate, with room for a few parts beside. */
export const host = (keeper: string, parts: readonly Part[], fields: Common = {}): Part =>
  layers({ ground: 'cell', width, height: HEIGHT, ...fields }, [
    meadow(width, HEIGHT, 150),
    {
      type: 'Node',
      name: 'Keeper',
      clip: true,
      x: 4,
      y: 4,
      width: width - 8,
      height: HEIGHT - 8,
      nodes: [
        { type: 'Image', skin: 'resources/image/effect/glow.png', x: -60, y: -60, width: 320, height: 320 },
        { type: 'Image', skin: `resources/image/character/bust/${keeper}.png`, x: 0, y: -28, width: 208, height: 268 },
      ],
    },
    ...parts,
  ]);

/** What the host says. */
export const says = (name: string, height: number, words: LabelOptions, fields: Common = {}): Part =>
  layers({ x: 192, y: (HEIGHT - height) / 2, width: 464, height, ...fields }, [
    { type: 'Image', skin: ui('chat'), slice: [32, 32, 24, 24], width: 464, height },
    label(name, { align: 'center', x: 28, y: 0, width: 424, height, ...words }),
  ]);

/** Somebody of the town behind the counter, with the player's money beside. */
export const counter = (keeper: string, parts: readonly Part[]): Part =>
  host(keeper, [flags, ...parts], { name: 'Currency' });
