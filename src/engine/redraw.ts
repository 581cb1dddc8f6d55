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
    // Object.assign is slow with fields that have setters.
    for (const [field, value] of Object.entries(fields ?? {})) node[field as 'name'] = value;
  } finally {
    filling = outer;
  }
  if (own.changed) node.redraw();
}

/**
 * Gives a class of nodes fields with their usual values, each of which draws the node anew when it changes.
 * The class names them with `declare`. They lie in a record of their own, so that all nodes of the class are built
 * alike, which engines read faster.
 */
export function redraws<N extends Node>(nodes: { readonly prototype: N }, usual: Partial<N>): void {
  const kept = Symbol('fields');
  Object.defineProperty(nodes.prototype, kept, { value: usual, writable: true });
  for (const field of Object.keys(usual))
    Object.defineProperty(nodes.prototype, field, {
      get() {
        return this[kept][field];
      },
      set(next) {
        if (next === this[kept][field]) return;
        if (this[kept] === usual) this[kept] = { ...usual };
        this[kept][field] = next;
        if (filling && filling.node === this) filling.changed = true;
        else this.redraw();
      },
    });
}
