import { nothing, type Part, plate, type TextId } from '../../kit/index.ts';

/** `nothing` on a card, where a scene lies behind it. */
export function nothingOnCard(name: string, fits: readonly TextId[]): Part {
  const words = nothing(name, fits);
  const card = plate('', 'cell', { layout: { left: -40, right: -40, top: -24, bottom: -8 } });
  return { ...words, nodes: [card, ...(words.nodes ?? [])] };
}
