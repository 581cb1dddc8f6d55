import { clock } from './clock.ts';
import type { Node } from './node.ts';
import { kind, make, type NodeSpec } from './prefab.ts';
import { redraws } from './redraw.ts';
import { report } from './report.ts';
import { Scroller } from './scroll.ts';
import { BAR_ROOM } from './scrollbar.ts';

/** Milliseconds for which a list remembers its last rows. */
const MEMORY = 1000;

/** The room between two rows may grow by this share of their height. */
const WIDER = 1 / 8;

/** The words, pictures and ids of a row, without its numbers, which may run. */
function faceOf(value: unknown, key = '', depth = 3): string {
  if (typeof value === 'number') return /id$|^data$/i.test(key) ? String(value) : '';
  if (typeof value === 'string') return value.startsWith('resources/') ? value : value.replace(/<.*?>|\d/g, '');
  if (!value || typeof value !== 'object' || !depth) return '';
  return Object.entries(value)
    .map(([name, part]) => faceOf(part, name, depth - 1))
    .join();
}

/**
 * Shows one cell for each row. Each key of a row's record with a capital fills the cell's node of that path: a text,
 * a picture address, or an object of properties. `data` is what the row is about. Only as many cells exist as the box
 * holds; one that scrolls away is given another row, so every record names the same keys. All nodes around it hear
 * 'drawn' when a cell is finished.
 */
export class List extends Scroller {
  static override readonly fields = {
    ...Scroller.fields,
    repeatX: 'number',
    repeatY: 'number',
    spaceX: 'number',
    spaceY: 'number',
    fit: 'boolean',
    centred: 'boolean',
    upwards: 'boolean',
    cell: 'object',
  } as const;

  /** Columns; without it as many as the width holds. */
  declare repeatX: number;
  /** Rows that show at once; without it as many as the height holds. A list with one row runs sideways. */
  declare repeatY: number;
  declare spaceX: number;
  declare spaceY: number;
  /** Makes the list no larger than its cells, up to `repeatX` and `repeatY` of them, and the bar beside them. */
  declare fit: boolean;
  /** Sets the cells of the last row in the middle. */
  declare centred: boolean;
  /** Sets each row above the one before. All of them have to show. */
  declare upwards: boolean;
  declare cell: NodeSpec | undefined;
  /** Called whenever a cell is drawn: at first, on a refresh, and for another row. */
  render?(cell: Node, index: number): void;
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  #array: readonly any[] = [];
  /** Arrays that the list has just shown. */
  #past: { readonly array: readonly unknown[]; readonly until: number }[] = [];
  readonly #cells = new Map<number, Node>();
  #spare: Node[] = [];
  /** The prefab of the cells, and the size of a cell. */
  #made?: NodeSpec;
  #size = { width: 0, height: 0 };
  /** The room between two rows. */
  #gap = 0;
  /** True until the cells show the present array. */
  #stale = false;
  #busy = false;

  /** The records of the rows. After a change within, call `refresh`. */
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  get array(): readonly any[] {
    return this.#array;
  }
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  set array(array: readonly any[]) {
    this.#past = this.#past.filter(({ until }) => until > clock.now - MEMORY);
    this.#past.push({ array: this.#array, until: clock.now });
    this.#array = array;
    this.refresh();
  }

  /** Whether a row showed another thing a moment ago. Numbers may run. */
  isOther(index: number, time: number): boolean {
    // Rows of a later time were shown before the device's clock was set back.
    const then = this.#past.find(({ until }) => until > time && until <= clock.now)?.array[index];
    return then !== undefined && faceOf(then) !== faceOf(this.#array[index]);
  }

  /** Draws all cells again. */
  refresh(): void {
    this.#stale = true;
    this.redraw();
  }

  /** The cell of a row; undefined while the row is out of sight. */
  cellAt(index: number): Node | undefined {
    return this.#cells.get(index);
  }

  /** The row that a cell shows. */
  indexOf(cell: Node): number | undefined {
    for (const [index, other] of this.#cells) if (other === cell) return index;
    return undefined;
  }

  /** Scrolls until a row is the first one in sight, or as near as the end allows. */
  scrollTo(index: number): void {
    if (this.#sideways) this.scrollX = index * this.#pitch.x;
    else this.scrollY = Math.floor(index / this.#columns) * this.#pitch.y;
  }

  override fill(value: unknown): void {
    if (Array.isArray(value)) this.array = value;
    else super.fill(value);
  }

  // ---- places ----

  get #sideways(): boolean {
    return this.repeatY === 1 && this.repeatX !== 1;
  }

  /** The distance from one cell to the next. */
  get #pitch(): { x: number; y: number } {
    return { x: this.#size.width + this.spaceX, y: this.#size.height + this.#gap };
  }

  get #columns(): number {
    if (this.#sideways) return Math.max(1, this.#array.length);
    if (this.repeatX || this.follows.width) return this.repeatX || 1;
    return Math.max(1, Math.floor((this.width + this.spaceX) / this.#pitch.x) || 1);
  }

  get #rows(): number {
    return Math.ceil(this.#array.length / this.#columns);
  }

  protected override get content(): { width: number; height: number } {
    const { x, y } = this.#pitch;
    if (this.#sideways) return { width: this.#array.length * x - this.spaceX, height: 0 };
    return { width: 0, height: this.#rows * y - this.#gap };
  }

  protected override fitView(): void {
    if (!this.#busy) this.redraw();
  }

  override redraw(): void {
    if (!this.cell) return;
    if (this.cell !== this.#made) this.#begin(this.cell);
    this.#busy = true;
    this.#gap = this.spaceY;
    this.#fitBox();
    this.#busy = false;
    this.#spread();
    this.refit();
    this.#show();
  }

  #fitBox(): void {
    const shown = (count: number, repeat: number) => (this.fit ? Math.min(count, repeat || count) : repeat || count);
    const columns = shown(this.#array.length, this.#sideways ? this.repeatX : this.#columns);
    const rows = shown(this.#rows, this.repeatY);
    const width = Math.max(0, columns * this.#pitch.x - this.spaceX);
    const height = Math.max(0, rows * this.#pitch.y - this.spaceY);
    this.fitContent(width, height);
    // Cells in columns often have a number in their corner, which the bar would hide.
    const room = this.bar && columns > 1 && !this.#sideways && rows < this.#rows ? BAR_ROOM : 0;
    if (this.fit && (this.#sideways || this.repeatX)) this.width = width + room;
    if (this.fit && !this.#sideways) this.height = height;
  }

  /** Moves the rows of a list that scrolls a little, so that the last one in sight is a whole one. */
  #spread(): void {
    const { height, spaceY } = this;
    if (this.#sideways || this.content.height <= height) return;
    const shown = (height + spaceY) / this.#pitch.y;
    for (const rows of [Math.ceil(shown), Math.floor(shown)]) {
      const gap = (height - rows * this.#size.height) / (rows - 1);
      if (rows < 2 || gap < spaceY / 2 || gap > spaceY + WIDER * this.#size.height) continue;
      this.#gap = gap;
      return;
    }
  }

  // ---- cells ----

  #begin(cell: NodeSpec): void {
    for (const old of this.nodes) old.destroy();
    this.#cells.clear();
    this.#made = cell;
    const first = this.#newCell(cell);
    this.#size = { width: first.width, height: first.height };
    this.#spare = [first];
  }

  #newCell(spec: NodeSpec): Node {
    const cell = make(spec);
    cell.mouseThrough = false;
    return this.add(cell);
  }

  /** Makes one of the cells in advance, before there are rows; false when all are there. */
  stock(): boolean {
    if (!this.#made) return false;
    const { x, y } = this.#pitch;
    const columns = this.#sideways ? Math.ceil(this.width / x) : this.#columns;
    const rows = this.#sideways ? 1 : Math.ceil(this.height / y);
    if (this.#cells.size + this.#spare.length >= columns * rows) return false;
    const cell = this.#newCell(this.#made);
    cell.visible = false;
    this.#spare.push(cell);
    return true;
  }

  protected override scrolled(): void {
    this.#show();
  }

  /** Gives each visible row a cell, and reuses those of the others. */
  #show(): void {
    if (!this.#made) return;
    const [from, to] = this.#range();
    for (const [index, cell] of this.#cells) {
      if (index >= from && index < to) continue;
      this.#cells.delete(index);
      this.#spare.push(cell);
    }
    const stale = this.#stale;
    this.#stale = false;
    for (let index = from; index < to; index++) {
      const old = this.#cells.get(index);
      const cell = old ?? this.#spare.pop() ?? this.#newCell(this.#made);
      this.#cells.set(index, cell);
      this.#put(cell, index);
      if (!old || stale) this.#fill(cell, index);
      // What the lists in a cell showed before it came into sight belonged to another row.
      if (!old) for (const list of listsOn(cell)) list.#past = [];
    }
    for (const cell of this.#spare) cell.visible = false;
  }

  /** The first visible row, and the one after the last. */
  #range(): [number, number] {
    const { x, y } = this.#pitch;
    const [at, length, step, group] = this.#sideways
      ? [this.scrollX, this.width, x, 1]
      : [this.scrollY, this.height, y, this.#columns];
    const from = Math.max(0, Math.floor(at / step)) * group;
    const to = Math.ceil((at + length) / step) * group;
    return [from || 0, Math.min(this.#array.length, to || 0)];
  }

  #put(cell: Node, index: number): void {
    const columns = this.#columns;
    const { length } = this.#array;
    const across = this.fit ? Math.min(columns, length) : columns;
    const empty = this.centred && index >= length - (length % columns) ? across - (length % columns) : 0;
    cell.x = ((index % columns) + empty / 2) * this.#pitch.x + cell.anchorX * cell.width;
    const row = Math.floor(index / columns);
    const above = (this.upwards ? this.#rows - 1 - row : row) * this.#pitch.y;
    // A fraction would blur its words.
    cell.y = Math.round(above) + cell.anchorY * cell.height;
    cell.visible = true;
  }

  #fill(cell: Node, index: number): void {
    const record = this.#array[index];
    cell.dataSource = record;
    for (const [name, value] of Object.entries(record ?? {})) {
      const child = name.includes('.') ? cell.find(name) : cell.child(name);
      if (child) child.fill(value);
      else if (/^[A-Z]/.test(name)) report(`No node ${name} in the cells of ${this.path}`);
    }
    this.render?.(cell, index);
    for (let node: Node | undefined = this; node; node = node.parentNode) node.emit('drawn', cell);
  }
}

redraws(List, {
  repeatX: 0,
  repeatY: 0,
  spaceX: 0,
  spaceY: 0,
  fit: false,
  centred: false,
  upwards: false,
  cell: undefined,
});

export interface ListRow {
  readonly list: List;
  readonly index: number;
  // biome-ignore lint/suspicious/noExplicitAny: each list has records of its own
  readonly record: any;
  readonly cell: Node;
}

/** The row of the innermost list around a node. */
export function listRow(node: Node): ListRow | undefined {
  for (let cell: Node | undefined = node; cell; cell = cell.parentNode) {
    const list = cell.parentNode;
    const index = list instanceof List ? list.indexOf(cell) : undefined;
    if (list instanceof List && index !== undefined) return { list, index, record: list.array[index], cell };
  }
  return undefined;
}

/** The lists on a node, without those in their cells. */
export const listsOn = (node: Node): List[] => (node instanceof List ? [node] : node.nodes.flatMap(listsOn));

declare module './prefab.ts' {
  interface Kinds {
    List: typeof List;
  }
}
kind('List', List);
