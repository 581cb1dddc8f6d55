import { basename } from 'node:path';
import { PanelConfig } from '../../../src/core/PanelConfig.ts';
import type { NodeSpec } from '../../../src/engine/index.ts';

/** Kinds whose nodes are mostly used for their contents. All others can do more, which code must know. */
const boxes: readonly string[] = ['Node', 'Image', 'HBox', 'VBox'];

/** Records which nodes are on each screen, and of which kind they are. */
export function typesOf(prefabs: Readonly<Record<string, NodeSpec>>): string {
  const kinds = new Set<string>();
  /** The names of boxes by their contents, which are the same in many. */
  const known = new Map<string, string>();

  function nameOf(parts: ReadonlyMap<string, string>, name: string): string {
    const members = [...parts].map(([path, type]) => `  ${JSON.stringify(path)}: ${type};\n`).join('');
    if (!known.has(members)) known.set(members, name);
    return known.get(members) as string;
  }

  function typeOf(kind: string, parts: ReadonlyMap<string, string>, name: string): string {
    const inside = parts.size ? `In<${nameOf(parts, name)}>` : '';
    if (inside && boxes.includes(kind)) return inside;
    kinds.add(kind);
    return inside ? `${inside} & ${kind}` : kind;
  }

  /** The type of a list by what stands in its cells; undefined for all other nodes. */
  function listOf(node: NodeSpec, place: string): string | undefined {
    if (node.type !== 'List' || !node.cell) return undefined;
    const inside = partsOf(node.cell, `${place}$$cell`);
    return inside.size ? `ListOf<In<${nameOf(inside, `${place}$$cell`)}>>` : undefined;
  }

  /** The types of all nodes in a node, by their paths from there. */
  function partsOf(node: NodeSpec, place: string): Map<string, string> {
    const parts = new Map<string, string>();
    const nested = node.type === 'Prefab' ? prefabs[node.source]?.nodes : undefined;
    for (const part of [...(nested ?? []), ...(node.nodes ?? [])]) {
      if (!part.name) continue;
      const kind = (part.type === 'Prefab' && prefabs[part.source]?.type) || part.type;
      // A node's name may hold signs that a type's can't.
      const name = `${place}$${part.name.replace(/\W/g, (sign) => `$${sign.charCodeAt(0)}`)}`;
      const inside = partsOf(part, name);
      parts.set(part.name, listOf(part, name) ?? typeOf(kind, inside, name));
      for (const [path, type] of inside) parts.set(`${part.name}.${path}`, type);
    }
    return parts;
  }

  const screens = Object.entries(PanelConfig).map(([key, address]) => {
    const name = basename(address, '.lh');
    return `  ${key}: ${nameOf(partsOf(prefabs[address] as NodeSpec, name), name)};\n`;
  });
  return [
    `import type { ${[...kinds].sort().join(', ')} } from '../engine/index.ts';\n`,
    "import type { In, ListOf } from './screens.ts';\n",
    ...[...known].map(([members, name]) => `interface ${name} {\n${members}}\n`),
    `export interface Screens {\n${screens.join('')}}\n`,
  ].join('');
}
