import type { NodeSpec } from '../../../src/engine/index.ts';
import { type Common, column, layers, row } from './boxes.ts';
import { button, roundButton } from './buttons.ts';
import { type LabelOptions, label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { color, type Ground, ground, space, touch, ui } from './theme.ts';

const BAR = 32;

/** A bar across the middle of what it lies in. */
const bar = (name: string, look: Ground, layout: Common['layout'], height = BAR): NodeSpec => ({
  type: 'Image',
  name,
  skin: ground[look].skin,
  slice: ground[look].slice,
  height,
  layout: { centerY: 0, ...layout },
});

/** Shows a share from 0 to 1. `rest`: the part that isn't filled. */
export function progress(
  name: string,
  options: Common & { value?: number; fill?: Ground; rest?: Ground } = {},
): NodeSpec {
  const { fill = 'filled', rest = 'groove', height = BAR, ...fields } = options;
  const { skin, slice } = ground[rest];
  return { type: 'ProgressBar', name, skin, slice, height, ...fields, nodes: [bar('Fill', fill, { left: 0 }, height)] };
}

/** How far the thumb of a slider reaches beyond both ends of its way. */
export const THUMB = 36;

/** How far the trough reaches beyond them: at the lowest value the round thumb hides its end. */
export const TROUGH = 26;

/** A number set by dragging, on an area as high as a finger needs. */
export function slider(name: string, fields: Common = {}): NodeSpec {
  const thumb = { type: 'Image', name: 'Thumb', skin: ui('slider_thumb'), layout: { centerY: 0 } } as const;
  const trough = bar('Trough', 'groove', { left: -TROUGH, right: -TROUGH });
  const fill = bar('Fill', 'filled', { left: -TROUGH });
  return { type: 'Slider', name, height: touch, ...fields, nodes: [trough, fill, thumb] };
}

export interface CounterOptions extends Common {
  /** Names of the parts, where the screen calls them otherwise. */
  names?: { number?: string; slider?: string; less?: string; more?: string; least?: string; most?: string };
  /** The captions of the buttons for the least and the most; without them there are no such buttons. */
  ends?: readonly [least: TextId, most: TextId];
  /** What the number may say. */
  fits?: readonly TextId[];
}

/** Chooses how many: the number between minus and plus, and a slider between buttons for both ends. */
export function counter(name: string, options: CounterOptions = {}): Part {
  const { names = {}, ends, fits = ['100/100'], ...fields } = options;
  const { number = 'Number', slider: way = 'Slider', least = 'MinButton', most = 'MaxButton' } = names;
  const { less = 'ReduceButton', more = 'AddButton' } = names;
  const end = (name: string, textId: TextId) => button(name, { textId, width: 112 });
  return column({ name, gap: space.m, ...fields }, [
    row({}, [
      roundButton(less, 'minus'),
      label(number, { look: 'large', fits, align: 'center' }),
      roundButton(more, 'plus'),
    ]),
    ends ? row({ gap: space.m + THUMB }, [end(least, ends[0]), slider(way), end(most, ends[1])]) : slider(way),
  ]);
}

export interface InputOptions extends Omit<LabelOptions, 'fits'> {
  /** What stands in the empty field. */
  prompts: readonly TextId[];
  /** The longest text: somebody may paste a whole letter. */
  maxChars: number;
  digits?: boolean;
}

/** A field to type into, on a plate named "Bg" unless told otherwise. The beginning of a long text stays readable. */
export function input(name: string, { prompts, maxChars, digits, ...options }: InputOptions): Part {
  const { width, ...fields } = options;
  const field = { ...label(name, { fits: prompts, ...fields }), type: 'TextInput', maxChars, digits } as NodeSpec;
  return row({ ground: 'field', height: touch, pad: [space.l, 0], ...(width !== undefined && { width }) }, [
    { ...field, height: touch, overflow: 'ellipsis', promptColor: color.brown } as NodeSpec,
  ]);
}

/** A field of the screen, and a button "IOSButton" over it, which on an iPhone opens the system's own. */
export const typing = (name: string, options: InputOptions): Part =>
  layers({ height: touch }, [input(name, options), { type: 'Button', name: 'IOSButton', height: touch }]);

/** Marks news; the screen shows and hides it. */
export const redDot = (name = 'RedPoint', fields: Common = {}): NodeSpec => ({
  type: 'Image',
  name,
  skin: ui('dot'),
  layout: { right: -8, top: -8 },
  visible: false,
  ...fields,
});
