import { type BoxOptions, color, label, layers, type Part, type TextId } from '../../kit/index.ts';

/** A ribbon with a title of two labels, the second upon the first, whose rim can't be told from the ribbon. */
export const doubled = ([around, over]: readonly [string, string], textId: TextId, fields: BoxOptions = {}): Part => {
  const words = { look: 'ribbon', textId, align: 'center', height: 72 } as const;
  return layers({ ground: 'title', height: 80, pad: [48, 0], align: 'start', ...fields }, [
    label(around, { ...words, stroke: 6, strokeColor: color.red }),
    // The exploring finger finds it.
    label(over, { ...words, mouseThrough: false }),
  ]);
};
