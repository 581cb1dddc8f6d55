import type { NodeSpec } from '../../../src/engine/index.ts';
import { type FlowOptions, flowing, type Part } from './layout.ts';
import { type Ground, ground } from './theme.ts';

type Fields<T extends NodeSpec['type']> = Omit<Extract<NodeSpec, { type: T }>, 'type' | 'nodes'>;

/** Fields that every node has. */
export type Common = Fields<'Node'>;

export interface BoxOptions extends Common, FlowOptions {
  /** The plate behind the parts. It takes touches, so that nothing under it is pressed. */
  ground?: Ground;
}

/** The name of a box, or its name and looks. */
type Box = string | BoxOptions;

const box =
  (way: 'row' | 'column' | 'layers') =>
  (of: Box, parts: readonly Part[]): Part => {
    const { ground: plate, gap, pad, align, pack, ...fields } = typeof of === 'string' ? { name: of } : of;
    const node = plate ? { ...plateOf(plate), ...fields, nodes: parts } : { type: 'Node', ...fields, nodes: parts };
    return flowing(node as NodeSpec, way, { gap, pad, align, pack });
  };

export const plateOf = (look: Ground) => {
  const { skin, slice } = ground[look];
  return { type: 'Image', skin, slice, mouseThrough: false } as const;
};

/** A plate with a name, behind all that its box holds, however large the screen makes the box. */
export const plate = (name: string, look: Ground, fields: Common = {}): NodeSpec => ({
  ...plateOf(look),
  name,
  layout: { left: 0, right: 0, top: 0, bottom: 0 },
  ...fields,
});

/** Lifts the plate of a floating box, so that it stands out from one of its colour. `aside`: the box's own edge. */
export const shadow = (aside = 0): NodeSpec => ({
  ...plateOf('toast'),
  mouseThrough: true,
  alpha: 0.35,
  layout: { left: aside, right: aside, top: 8, bottom: -14 },
});

/** Parts side by side. */
export const row = box('row');

/** Parts one below the other. */
export const column = box('column');

/** Parts one upon another, the last one on top: the pages of a screen, a sign on a picture. */
export const layers = box('layers');
