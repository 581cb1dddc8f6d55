import type { NodeSpec } from '../../../src/engine/index.ts';
import { type BoxOptions, type Common, layers, row } from './boxes.ts';
import { pressArea } from './buttons.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { samples } from './samples.ts';
import { ground, space } from './theme.ts';

export interface ItemOptions extends Common {
  /** Width and height of the picture. */
  size?: number;
  /** The counts that the screen writes upon it. */
  fits?: readonly TextId[];
  /** Names of the parts, where the screen calls them otherwise. */
  names?: { bg?: string; icon?: string; count?: string };
  /** The button over the item. */
  press?: string;
}

/** An item: its frame, coloured by quality, its picture and how many there are. */
export function item(name: string, options: ItemOptions = {}): Part {
  const { size = 120, fits = samples.count, names = {}, press, ...fields } = options;
  const { bg = 'Bg', icon = 'Icon', count = 'Number' } = names;
  const inner = Math.round(size * 0.78);
  const frame: NodeSpec = { type: 'Image', name: bg, skin: ground.cell.skin, slice: ground.cell.slice };
  return layers({ name, width: size, height: size, ...fields }, [
    frame,
    { type: 'Image', name: icon, width: inner, height: inner },
    label(count, { look: 'count', fits, align: 'right', x: 0, y: size - 35, width: size }),
    ...(press ? [pressArea(press)] : []),
  ]);
}

export interface AmountOptions extends BoxOptions {
  fits?: readonly TextId[];
  names?: { icon?: string; amount?: string };
}

/** What the player has of a currency, or what something costs: a sign and a number on a plate. */
export function amount(name: string, options: AmountOptions = {}): Part {
  const { fits = samples.amount, names = {}, ...fields } = options;
  const { icon = 'Image', amount: number = 'Label' } = names;
  return row({ name, ground: 'inset', width: 200, height: 64, pad: [space.m, 0], gap: space.s, ...fields }, [
    { type: 'Image', name: icon, width: 44, height: 44 },
    label(number, { fits, align: 'center' }),
  ]);
}
