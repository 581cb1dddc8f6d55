import type { Show } from '../../../src/core/named.gen.ts';
import type { NodeSpec } from '../../../src/engine/index.ts';
import type { Common } from './boxes.ts';
import { type TextLook, text } from './theme.ts';

/** A text of the text tables: `Show.level` is a row of "Text", and `TextLoad.${ShowEarly.notice}` one of another table. */
export type TextId = Show | string;

export interface LabelOptions extends Omit<Extract<NodeSpec, { type: 'Label' }>, 'type' | 'nodes' | 'textId' | 'fits'> {
  look?: TextLook;
  /** What stands here from the start. */
  textId?: TextId;
  /**
   * The longest texts that the screen will put here, for the text-fit check: texts as they are, or text ids.
   * "TextItem.*" is every text of a table, "TextItem.ItemCfg.nameId" all those that a column of another table names,
   * and `Text.${Show.level} 99` fills the placeholders.
   */
  fits?: readonly TextId[];
  /** How many lines there is room for. */
  lines?: number;
}

/** A line is this many times as high as its letters are large. */
const LINE = 1.25;

/** A text. It takes the width that is left for it, and shrinks a little before it would be cut off. */
export function label(name: string, options: LabelOptions): NodeSpec {
  const { look = 'text', textId, fits, lines = 1, ...fields } = options;
  // With a colour or an outline of its own, the label skips the contrast correction.
  const apart = (fields.color || fields.stroke) && { ground: undefined };
  const style = { ...text[look], ...apart, ...fields };
  const { leading = 0 } = fields;
  return {
    type: 'Label',
    name,
    height: Math.ceil(style.fontSize * LINE * lines + leading * (lines - 1)),
    valign: 'middle',
    overflow: 'shrink',
    ...(lines > 1 && { wrap: true }),
    ...style,
    ...(textId !== undefined && { textId: reference(textId) }),
    ...(fits && { fits: fits.map(reference) }),
  };
}

/** A text of any length, as high as its lines are. */
export function paragraph(name: string, options: LabelOptions): NodeSpec {
  const { height: _, ...words } = label(name, { wrap: true, valign: 'top', overflow: 'visible', ...options });
  return words;
}

/** A window onto a text, which scrolls when it is longer. */
export const scrolling = (name: string, text: NodeSpec, fields: Common = {}): NodeSpec => ({
  type: 'ScrollPanel',
  name,
  ...fields,
  nodes: [text],
});

const reference = (id: TextId): string => (typeof id === 'number' ? `Text.${id}` : id);
