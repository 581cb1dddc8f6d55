import type { NodeSpec } from '../../../src/engine/index.ts';

const flow = Symbol('flow');

export type Align = 'start' | 'center' | 'end';

/** How a box sets out its parts. */
export interface FlowOptions {
  /** Room between two parts. */
  gap?: number;
  /** Room between the edges of the box and its parts: all round, or [sideways, above and below], or three numbers. */
  pad?: number | readonly [sideways: number, above: number, below?: number];
  /** Where a part stands that is narrower than its column, or lower than its row. */
  align?: Align;
  /** Where the parts gather when they leave room along their row or column. */
  pack?: Align;
}

interface Flow extends FlowOptions {
  readonly way: 'row' | 'column' | 'layers';
}

/** A node that may still have to be arranged. */
export type Part = NodeSpec & { [flow]?: Flow };

type Side = 'width' | 'height';
type Span = readonly [start: number, size: number];

const share = { start: 0, center: 0.5, end: 1 };

/**
 * Makes a box set out its parts in a row, in a column or one upon another.
 *
 * Parts keep their size; those without one share what is left. A box without a size is as large as its parts.
 * A part with a place of its own (x, y or layout) stays there. A box without a name only arranges: its parts, and
 * before them its plate, become children of the box around it, where the screen's code looks for them.
 */
export function flowing(box: NodeSpec, way: Flow['way'], options: FlowOptions = {}): Part {
  return { ...box, [flow]: { ...options, way } };
}

/** The finished tree: every part with its size and its place. */
export function arrange(part: Part): NodeSpec {
  const [node] = settle(
    { name: part.type, ...part },
    need(part, 'width'),
    need(part, 'height'),
    part.name ?? part.type,
  );
  return node as NodeSpec;
}

/** The size that a part asks for; none if it takes what is left. */
function need(part: Part, side: Side): number | undefined {
  const box = part[flow];
  if (part[side] !== undefined || !box) return part[side];
  const sizes = flowed(part).map((child) => need(child, side));
  if (!sizes.length || sizes.includes(undefined)) return;
  const along = runsAlong(box, side);
  const [before, after] = padding(box, side);
  return before + after + (along ? total(box, sizes as number[]) : Math.max(...(sizes as number[])));
}

/** The part with its size and all below it in place; for a box without a name, its plate and what it holds. */
function settle(part: Part, width: number | undefined, height: number | undefined, path: string): NodeSpec[] {
  const { [flow]: box, nodes, ...own } = part;
  const node = { ...own, ...(width !== undefined && { width }), ...(height !== undefined && { height }) } as NodeSpec;
  if (node.type === 'List' && node.cell) {
    // Some screens are arranged again, together with what lies over them. By then their cells are finished.
    const isNew = flow in node.cell;
    node.cell = cellOf(node, path);
    // The scroll bar runs beside the cells, which end where all else does.
    if (isNew && node.width && !node.fit && node.repeatY !== 1) node.width += BAR;
  }
  if (!nodes) return [node];
  const inside = flowed(part);
  const xs = box && spans(box, inside, 'width', width, path);
  const ys = box && spans(box, inside, 'height', height, path);
  const children = nodes.flatMap((child: Part) => {
    const name = `${path}.${child.name || child[flow]?.way || child.type}`;
    const at = inside.indexOf(child);
    if (!xs || !ys || at < 0) {
      const column = node.type === 'ScrollPanel' && width ? width - BAR : undefined;
      return settle(child, between(child, 'width', width) ?? column, between(child, 'height', height), name);
    }
    const [x, w] = xs[at] as Span;
    const [y, h] = ys[at] as Span;
    return settle(child, w, h, name).map((settled) => shifted(settled, x, y));
  });
  if (!box || part.name) return [{ ...node, nodes: children }];
  const { x = 0, y = 0 } = own;
  const moved = children.map((child) => shifted(child, x, y));
  if (node.type !== 'Node') return [node, ...moved];
  const lost = Object.entries(own).find(([option, value]) => value !== undefined && !placing.has(option));
  if (lost) throw new Error(`${path}: ${lost[0]} means nothing for a box without a name`);
  return moved;
}

/** All that a box without a name can say of itself. */
const placing = new Set(['type', 'name', 'x', 'y', 'width', 'height', 'layout']);

/** The size of a part with a place of its own; one that keeps to two edges of its box has what lies between them. */
function between(part: Part, side: Side, around: number | undefined): number | undefined {
  const { left, right, top, bottom } = part.layout ?? {};
  const [start, end] = side === 'width' ? [left, right] : [top, bottom];
  const kept = start !== undefined && end !== undefined && around !== undefined;
  return need(part, side) ?? (kept ? around - start - end : undefined);
}

/** What scrolls keeps clear of the scroll bar. */
const BAR = 12;

/** A cell without a width is as wide as its column in the list. */
function cellOf(list: Extract<NodeSpec, { type: 'List' }>, path: string): NodeSpec {
  const { cell, width, repeatX = 1, spaceX = 0 } = list;
  const column = width && (width - spaceX * (repeatX - 1)) / repeatX;
  const part = cell as Part;
  return settle(
    { name: 'Cell', ...part },
    need(part, 'width') ?? column,
    need(part, 'height'),
    `${path}.cell`,
  )[0] as NodeSpec;
}

/** Start and size of each part along one side of the box. */
function spans(box: Flow, parts: readonly Part[], side: Side, size: number | undefined, path: string): Span[] {
  if (!parts.length) return [];
  const needs = parts.map((part) => need(part, side));
  const [before, after] = padding(box, side);
  if (size === undefined) throw new Error(`${path} has no ${side} to give to its parts`);
  const room = size - before - after;
  const { align = 'center', pack = box.way === 'row' ? 'center' : 'start', gap = 0 } = box;
  const along = runsAlong(box, side);
  const known = needs.filter((one) => one !== undefined);
  const taken = along
    ? total(
        box,
        needs.map((one) => one ?? 0),
      )
    : Math.max(0, ...known);
  if (taken > room + 0.5) throw new Error(`${path}: its parts need a ${side} of ${taken}, there are ${room}`);
  if (!along) return needs.map((one = room) => [Math.round(before + (room - one) * share[align]), one]);
  const fillers = needs.length - known.length;
  let start = before + (fillers ? 0 : (room - taken) * share[pack]);
  return needs.map((one = (room - taken) / fillers) => {
    const span: Span = [Math.round(start), one];
    start += one + gap;
    return span;
  });
}

/** The parts that the box sets out; the others have a place of their own. */
const flowed = (box: Part): Part[] =>
  (box.nodes ?? []).filter((part) => part.x === undefined && part.y === undefined && !part.layout);

const runsAlong = (box: Flow, side: Side) => box.way === (side === 'width' ? 'row' : 'column');

const total = (box: Flow, sizes: readonly number[]) =>
  sizes.reduce((sum, size) => sum + size, 0) + (box.gap ?? 0) * (sizes.length - 1);

/** The room at the start and at the end of a side. */
function padding({ pad = 0 }: Flow, side: Side): readonly [before: number, after: number] {
  const [sideways, above, below = above] = typeof pad === 'number' ? [pad, pad] : pad;
  return side === 'width' ? [sideways, sideways] : [above, below];
}

function shifted(node: NodeSpec, x: number, y: number): NodeSpec {
  const { width = 0, height = 0, anchorX = 0, anchorY = 0 } = node;
  if (node.layout) throw new Error(`${node.name} keeps to the edges of a box that has no name`);
  return { ...node, x: x + (node.x ?? anchorX * width), y: y + (node.y ?? anchorY * height) };
}
