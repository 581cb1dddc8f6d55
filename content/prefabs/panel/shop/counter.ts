import { amount, color, inside, layers, type Part } from '../../kit/index.ts';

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

const STRIPE = width / 12;

/** A stripe of the awning, with its round end. */
function stripe(x: number): number[] {
  const half = STRIPE / 2;
  const end = Array.from({ length: 13 }, (_, i) => (i * Math.PI) / 12);
  return [
    x,
    0,
    x + STRIPE,
    0,
    ...end.flatMap((angle) => [x + half + half * Math.cos(angle), 26 + half * Math.sin(angle)]),
  ];
}

/** Over the counter, as over the stalls of the street. */
const awning: Part = {
  type: 'Shape',
  x: 0,
  y: 0,
  width,
  height: HEIGHT,
  drawings: [color.jade, color.cream].map((fill, first) => ({
    polygons: Array.from({ length: 6 }, (_, i) => stripe(STRIPE * (2 * i + first))),
    fill,
    stroke: color.brown,
    strokeWidth: 4,
  })),
};

/** Where somebody of the town sells, with the player's money beside. */
export const counter = (keeper: string, parts: readonly Part[]): Part =>
  layers({ name: 'Currency', ground: 'inset', width, height: HEIGHT }, [
    {
      type: 'Node',
      name: 'Keeper',
      clip: true,
      x: 4,
      y: 4,
      width: 200,
      height: HEIGHT - 8,
      nodes: [
        { type: 'Image', skin: `resources/image/character/bust/${keeper}.png`, x: 0, y: 0, width: 200, height: 258 },
      ],
    },
    awning,
    ...parts,
  ]);
