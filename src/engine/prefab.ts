import { Button } from './button.ts';
import { Image } from './image.ts';
import { Label } from './label.ts';
import { Node } from './node.ts';

/** What a prefab can hold, by the name that it writes in `type`. */
export const kinds = { Node, Image, Label, Button };

export type Kinds = typeof kinds;

type Settable = string | number | boolean | object | undefined;

/** The fields of a node that a prefab may set. */
type Fields<N> = {
  [K in keyof N as K extends 'parent' | 'children' | 'nodes' ? never : N[K] extends Settable ? K : never]?: N[K];
};

/** A node as a prefab describes it: its kind, its fields and its children. */
export type NodeSpec = {
  [K in keyof Kinds]: { type: K; nodes?: NodeSpec[] } & Fields<InstanceType<Kinds[K]>>;
}[keyof Kinds];

/** Makes the nodes that a prefab describes. A field that its node does not have is refused, with the node's path. */
export function make<T extends Node = Node>(spec: NodeSpec, above = ''): T {
  const { type, nodes = [], ...fields } = spec;
  const path = `${above}${spec.name ?? type}`;
  const Kind = kinds[type];
  if (!Kind) throw new Error(`${path}: no node is called ${type}`);
  const node = new Kind();
  for (const [field, value] of Object.entries(fields)) {
    if (!(field in node)) throw new Error(`${path}: ${type} has no field ${field}`);
    (node as unknown as Record<string, unknown>)[field] = value;
  }
  for (const child of nodes) node.add(make(child, `${path}.`));
  return node as Node as T;
}
