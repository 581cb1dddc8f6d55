import type { PointData } from 'pixi.js';
import { loader, parseJson } from './loader.ts';
import type { Node } from './node.ts';
import { fillFields } from './redraw.ts';

/** The types of a prefab's fields in JSON. */
export type FieldType = 'string' | 'number' | 'boolean' | 'object';

interface NodeClass {
  new (): Node;
  /** The fields that a prefab may set, with their types, in the order in which they are set. */
  readonly fields: Readonly<Record<string, FieldType>>;
}

/** The controls by the names that prefabs write in `type`. Each control's file adds its class. */
// biome-ignore lint/suspicious/noEmptyInterface: the controls fill it
export interface Kinds {}

type Given<T> = T extends PointData ? PointData : T;

type Fields<C> = C extends NodeClass
  ? { [F in keyof C['fields'] & keyof InstanceType<C>]?: Given<InstanceType<C>[F]> }
  : never;

/** Another prefab in this place. These fields replace its own, and these nodes are added to its own. */
type Nested = { type: 'Prefab'; source: string } & Fields<Kinds[keyof Kinds & 'Node']>;

/** A node as a prefab describes it: its kind, its fields and its children. */
export type NodeSpec = { nodes?: readonly NodeSpec[] } & (
  | { [K in keyof Kinds]: { type: K } & Fields<Kinds[K]> }[keyof Kinds]
  | Nested
);

const kinds = new Map<string, NodeClass>();

/** Registers a control under the name that prefabs write in `type`. */
export function kind<K extends keyof Kinds>(name: K, made: Kinds[K] & NodeClass): void {
  kinds.set(name, made);
}

/** Makes the nodes of a prefab. Unknown fields are refused, with the path of the node. */
export function make<T extends Node = Node>(spec: NodeSpec, above = ''): T {
  const path = `${above}${spec.name ?? spec.type}`;
  if (spec.type === 'Prefab') return make(unpack(spec, path), above);
  const { Kind, given } = checked.get(spec) ?? check(spec, path);
  const node = new Kind();
  fillFields(node, given);
  for (const child of spec.nodes ?? []) node.add(make(child, `${path}.`));
  return node as Node as T;
}

/** The facts about a prefab that has been checked. */
interface Checked {
  readonly Kind: NodeClass;
  /** The fields that it sets, in order. */
  readonly given: Readonly<Record<string, unknown>>;
}

/** Each prefab is checked once: many nodes are made of one. */
const checked = new WeakMap<NodeSpec, Checked>();

function check(spec: NodeSpec, path: string): Checked {
  const Kind = kinds.get(spec.type);
  if (!Kind) throw new Error(`${path}: there is no type of node called ${spec.type}`);
  const { type, nodes, ...rest } = spec;
  const fields: Readonly<Record<string, unknown>> = rest;
  for (const [field, value] of Object.entries(fields)) {
    const wanted = Kind.fields[field];
    if (!wanted) throw new Error(`${path}: ${type} has no field ${field}`);
    if (value !== undefined && typeof value !== wanted)
      throw new Error(`${path}: ${field} is a ${typeof value}, not a ${wanted}`);
  }
  const order = Object.keys(Kind.fields).filter((field) => fields[field] !== undefined);
  const found = { Kind, given: Object.fromEntries(order.map((field) => [field, fields[field]])) };
  checked.set(spec, found);
  return found;
}

function unpack({ type, source, nodes = [], ...fields }: NodeSpec & Nested, path: string): NodeSpec {
  const prefab = loader.get<NodeSpec>(source);
  if (!prefab) throw new Error(`${path}: ${source} has not been loaded`);
  return { ...prefab, ...fields, nodes: [...(prefab.nodes ?? []), ...nodes] } as NodeSpec;
}

/** The prefabs within a prefab, also in the cells of its lists. */
function nestedIn(spec: NodeSpec): string[] {
  const cell = 'cell' in spec && spec.cell ? [spec.cell] : [];
  const own = spec.type === 'Prefab' ? [spec.source] : [];
  return [...own, ...[...cell, ...(spec.nodes ?? [])].flatMap(nestedIn)];
}

loader.reads<NodeSpec>('prefab', {
  read: parseJson,
  complete: (prefab) => loader.load(nestedIn(prefab), 'prefab'),
});
