import { before } from './align.ts';
import { Node } from './node.ts';
import { kind } from './prefab.ts';
import { redraws } from './redraw.ts';

/** The names of places and lengths along a row of nodes, and across it. */
const level = { at: 'x', size: 'width', anchor: 'anchorX' } as const;
const upright = { at: 'y', size: 'height', anchor: 'anchorY' } as const;
type Axis = typeof level | typeof upright;

/** Puts its visible children in a row. Sides without a given length follow the children. */
abstract class Row extends Node {
  static override readonly fields = { ...Node.fields, space: 'number', align: 'string' } as const;

  /** Room between two children. */
  declare space: number;
  declare align: keyof typeof before | undefined;
  protected abstract readonly along: Axis;
  protected abstract readonly across: Axis;
  #busy = false;

  override redraw(): void {
    this.arrange();
  }

  protected override fitView(): void {
    this.arrange();
  }

  protected override arrange(): void {
    if (this.#busy) return;
    this.#busy = true;
    const { along, across, align, space } = this;
    const shown = this.nodes.filter((child) => child.visible);
    let end = 0;
    for (const child of shown) {
      child[along.at] = end + child[along.size] * child[along.anchor];
      end += child[along.size] + space;
    }
    const size = { [along.size]: Math.max(0, end - space), [across.size]: 0 };
    for (const child of shown) size[across.size] = Math.max(size[across.size] ?? 0, child[across.size]);
    this.fitContent(size.width ?? 0, size.height ?? 0);
    for (const child of align ? shown : []) {
      const free = this[across.size] - child[across.size];
      child[across.at] = free * before[align ?? 'left'] + child[across.size] * child[across.anchor];
    }
    this.#busy = false;
  }
}

/** Puts its visible children side by side. `align` gives all the same height on the line; else each keeps its y. */
export class HBox extends Row {
  declare align: 'top' | 'middle' | 'bottom' | undefined;
  protected readonly along = level;
  protected readonly across = upright;
}

/** Puts its visible children one below the other. `align` lines them up; else each keeps its x. */
export class VBox extends Row {
  declare align: 'left' | 'center' | 'right' | undefined;
  protected readonly along = upright;
  protected readonly across = level;
}

redraws(Row, { space: 0, align: undefined });

declare module './prefab.ts' {
  interface Kinds {
    HBox: typeof HBox;
    VBox: typeof VBox;
  }
}
kind('HBox', HBox);
kind('VBox', VBox);
