import { existsSync, readFileSync } from 'node:fs';
import { make, type NodeSpec } from '../../../src/engine/index.ts';
import type { Texts } from './texts.ts';

const pictures = 'resources/image/index.json';

/** A resource that a node names, alone or within the markup of a text. */
const address = /resources\/[\w/.-]+\.\w+/g;

/** What is wrong with a prefab, each fault with the path of its node. */
export function faultsOf(prefab: NodeSpec, texts: Texts): string[] {
  const known = existsSync(pictures) ? JSON.parse(readFileSync(pictures, 'utf8')) : {};
  return [...nodesOf(prefab)].flatMap(({ above, node }) => {
    const path = `${above}${node.name ?? node.type}`;
    const missing = [...new Set(JSON.stringify(node).match(address))].filter((url) => !known[url] && !existsSync(url));
    const { textId, fits = [] } = node as { textId?: string; fits?: readonly string[] };
    const wrong = [textId ?? '', ...fits].flatMap((text) => faultOf(() => texts.words(text, 'english')));
    return [
      ...faultOf(() => make(node, above).destroy()),
      ...missing.map((url) => `${path}: there is no ${url}`),
      ...wrong.map((fault) => `${path}: ${fault}`),
    ];
  });
}

function faultOf(act: () => unknown): string[] {
  try {
    act();
    return [];
  } catch (error) {
    return [(error as Error).message];
  }
}

/** Every node by itself, without what it holds, the cells of lists included; `above` is the path to it. */
function* nodesOf({ nodes = [], ...own }: NodeSpec, above = ''): Iterable<{ above: string; node: NodeSpec }> {
  const { cell, ...node } = own as NodeSpec & { cell?: NodeSpec };
  yield { above, node };
  const path = `${above}${own.name ?? own.type}.`;
  for (const child of nodes) yield* nodesOf(child, path);
  if (cell) yield* nodesOf(cell, path);
}
