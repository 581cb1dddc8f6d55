import type { Node, NodeSpec } from '../../engine/index.ts';

type FieldsOf<Spec> = Spec extends NodeSpec ? Omit<Spec, 'type' | 'nodes'> : never;

/** A text, a picture's address, the records of a list, or fields of the node. */
export type Value = string | number | readonly object[] | FieldsOf<NodeSpec>;

/** Shows values in the nodes at these paths: `fill(box, { 'Title.Label': name, Confirm: { label: yes } })`. */
export function fill(root: Node, values: Readonly<Record<string, Value>>): void {
  for (const [path, value] of Object.entries(values)) root.find(path)?.fill(value);
}
