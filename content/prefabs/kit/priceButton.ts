import type { NodeSpec } from '../../../src/engine/index.ts';
import { type ButtonOptions, button, captionOn } from './buttons.ts';
import { label } from './label.ts';
import { flowing, type Part } from './layout.ts';
import { samples } from './samples.ts';
import { space, touch } from './theme.ts';

export interface PriceButtonOptions extends ButtonOptions {
  /** Names of the parts, where the screen calls them otherwise. */
  names?: { icon?: string; price?: string };
}

/** A button that says what it costs or brings: its caption, the sign of a currency in "Icon" and a number in "Price". */
export function priceButton(
  name: string,
  { names = {}, textId, fits, color = 'gold', ...options }: PriceButtonOptions,
): Part {
  const { icon = 'Icon', price = 'Price' } = names;
  const caption = textId || fits ? [label('Label', { textId, fits, align: 'right', ...captionOn(color) })] : [];
  const parts: NodeSpec[] = [
    ...caption,
    { type: 'Image', name: icon, width: 44, height: 44 },
    label(price, {
      fits: samples.amount,
      ...captionOn(color),
      fontSize: 28,
      ...(caption.length === 0 && { width: 130 }),
    }),
  ];
  const face = flowing({ type: 'Node', height: touch - 8, nodes: parts }, 'row', { gap: space.s, pad: [space.m, 0] });
  return { ...button(name, { color, ...options }), nodes: [face] } as Part;
}
