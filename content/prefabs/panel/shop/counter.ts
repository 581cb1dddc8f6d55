import { amount, awning, inside, layers, type Part } from '../../kit/index.ts';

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
    awning(width),
    ...parts,
  ]);
