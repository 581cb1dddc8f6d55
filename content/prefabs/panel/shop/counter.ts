import { amount, inside, layers, type Part } from '../../kit/index.ts';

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

/** Somebody of the town behind the counter, with the player's money beside. */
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
        { type: 'Image', skin: 'resources/image/effect/glow.png', x: -40, y: -40, width: 280, height: 280 },
        { type: 'Image', skin: `resources/image/character/bust/${keeper}.png`, x: -8, y: -38, width: 208, height: 268 },
      ],
    },
    ...parts,
  ]);
