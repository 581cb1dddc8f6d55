import type { NodeSpec } from '../../../src/engine/index.ts';
import { type Common, column, plate, row } from './boxes.ts';
import { pressArea } from './buttons.ts';
import { label, type TextId } from './label.ts';
import type { Part } from './layout.ts';
import { space, touch } from './theme.ts';

export interface ListOptions extends Common {
  /** How many cells stand side by side, or show at once in a single row. */
  columns?: number;
  /** How many rows show at once; without it as many as there is room for. */
  rows?: number;
  gap?: number;
  /** Sets the cells in one row, which scrolls to the side. */
  sideways?: boolean;
  /** Makes the list no larger than its cells; one in columns then scrolls only beyond its `rows`. */
  fit?: boolean;
  /** Sets the cells of the last row in the middle. */
  centred?: boolean;
  /** Sets each row above the one before. */
  upwards?: boolean;
}

/** Shows one cell for each record. A cell without a width is as wide as its column. */
export function list(name: string, options: ListOptions, cell: Part): NodeSpec {
  const { columns, rows, gap = space.m, sideways, ...fields } = options;
  const height = rows && cell.height && rows * cell.height + (rows - 1) * gap;
  const way = sideways ? { repeatY: 1, ...(columns && { repeatX: columns }) } : { repeatX: columns ?? 1 };
  const most = fields.fit && rows ? { repeatY: rows } : {};
  return { type: 'List', name, ...way, ...most, spaceX: gap, spaceY: gap, ...(height && { height }), ...fields, cell };
}

/** Lies under the tab that is open. Its rim keeps clear of long names. */
export const lit = plate('Lit', 'selected', { layout: { left: -4, right: -4, top: 0, bottom: 0 }, visible: false });

/**
 * The tabs of a screen: a sign, a name, and the button over both. They stand one below the other; in a row they are lower,
 * with the name beside the sign, `side` from the edges.
 */
export const tabs = (name: string, names: readonly TextId[], fields: ListOptions = {}, side = 12): NodeSpec => {
  const inRow = fields.sideways;
  const box = inRow ? row : column;
  return list(
    name,
    { width: 128, gap: space.s, fit: true, ...fields },
    box({ height: inRow ? touch : 152, gap: inRow ? space.s : 4, pad: inRow ? [side, space.s] : [6, 14] }, [
      plate('', 'cell', { layout: { left: -4, right: -4, top: 0, bottom: 0 } }),
      lit,
      { type: 'Image', name: 'Tab', width: 56, height: 56 },
      label('Name', { look: 'tab', fits: names, lines: 2, align: 'center' }),
      pressArea(`Button_${name}`),
    ]),
  );
};
