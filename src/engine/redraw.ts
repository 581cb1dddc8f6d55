import type { Node } from './node.ts';

interface Filling {
  readonly node: Node;
  changed: boolean;
}

/** The node whose fields are being set. */
let filling: Filling | undefined;

/** Sets several fields of a node, and draws it only once after them. */
export function fillFields(node: Node, fields: object | null): void {
  const outer = filling;
  const own: Filling = { node, changed: false };
  filling = own;
  try {
    Object.assign(node, fields);
  } finally {
    filling = outer;
  }
  if (own.changed) node.redraw();
}

/**
 * Gives a class of nodes fields with their usual values, each of which draws the node anew when it changes.
 * The class names them with `declare`, so that an instance holds only those that were set.
 */
export function redraws<N extends Node>(nodes: { readonly prototype: N }, usual: Partial<N>): void {
  for (const [field, value] of Object.entries(usual)) {
    const kept = Symbol(field);
    Object.defineProperty(nodes.prototype, kept, { value, writable: true });
    Object.defineProperty(nodes.prototype, field, {
      get() {
        return this[kept];
      },
      set(next) {
        if (next === this[kept]) return;
        this[kept] = next;
        if (filling && filling.node === this) filling.changed = true;
        else this.redraw();
      },
    });
  }
}
