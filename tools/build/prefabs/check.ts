import { existsSync, readFileSync } from 'node:fs';
import type { SkeletonData } from '@esotericsoftware/spine-pixi-v8';
import { loader, make, type NodeSpec } from '../../../src/engine/index.ts';
import { hint } from '../files.ts';
import { faultsInWords } from '../markup.ts';
import type { Texts } from './texts.ts';

const pictures = 'resources/image/index.json';

/** The address of a resource, alone or within the markup of a text. */
const address = /resources\/[\w/.-]+\.\w+/g;

type Prefabs = Readonly<Record<string, NodeSpec>>;

/** Finds faults in prefabs. */
export class Checker {
  readonly #pictures: object = existsSync(pictures) ? JSON.parse(readFileSync(pictures, 'utf8')) : {};

  /** Prefabs may contain others by address. */
  constructor(
    private readonly prefabs: Prefabs,
    private readonly texts: Texts,
  ) {}

  /** All faults of a prefab, each with the path of its node. */
  readonly faultsOf = async (prefab: NodeSpec): Promise<string[]> => {
    const faults: string[] = [];
    for (const { above, node, below } of nodesOf(prefab)) {
      const path = `${above}${node.name ?? node.type}`;
      const found = [...this.#inFiles(node), ...this.#inWords(node), ...inNames(below), ...(await inFigure(node))];
      faults.push(...this.#inFields(node, above), ...found.map((fault) => `${path}: ${fault}`));
    }
    return faults;
  };

  #isThere(url: string): boolean {
    return url in this.#pictures || url in this.prefabs || existsSync(url);
  }

  #inFiles(node: NodeSpec): string[] {
    const missing = [...new Set(JSON.stringify(node).match(address))].filter((url) => !this.#isThere(url));
    return missing.length ? [`there is no ${missing.join(', ')}${hint(missing[0])}`] : [];
  }

  /** A nested prefab takes the fields of its own first node. */
  #inFields(node: NodeSpec, above: string): string[] {
    // Faults of a figure are found below, and reported only once.
    if (node.type === 'Skeleton') return faultOf(() => make({ ...node, source: '' }, above).destroy());
    if (node.type !== 'Prefab') return faultOf(() => make(node, above).destroy());
    const { type, source, ...fields } = node;
    const { nodes, ...own } = this.prefabs[source] ?? { type: 'Node' };
    return this.#inFields({ ...own, ...fields } as NodeSpec, above);
  }

  #inWords(node: NodeSpec): string[] {
    const { text = '', textId = '', fits = [] } = node as { text?: string; textId?: string; fits?: readonly string[] };
    const missing = [textId, ...fits].flatMap((sample) => faultOf(() => this.texts.words(sample, 'english')));
    // Texts from the tables were already checked.
    return [...missing, ...faultsInWords(text, (url) => this.#isThere(url))];
  }
}

function faultOf(act: () => unknown): string[] {
  try {
    act();
    return [];
  } catch (error) {
    return [(error as Error).message];
  }
}

/** Siblings need different names, because code finds only the first one. */
function inNames(siblings: readonly NodeSpec[]): string[] {
  const names = siblings.map(({ name }) => name).filter(Boolean);
  return names.filter((name, i) => names.indexOf(name) !== i).map((name) => `two of its nodes are called ${name}`);
}

/** Animations and skins that a node names and its figure lacks. */
async function inFigure(node: NodeSpec): Promise<string[]> {
  if (node.type !== 'Skeleton' || !node.source) return [];
  const { source, animation, skin } = node;
  await loader.load([source], 'skeleton');
  const data = loader.get<{ data: SkeletonData }>(source)?.data;
  if (!data) return [];
  return [
    ...(animation && !data.findAnimation(animation) ? [`${source} has no animation ${animation}`] : []),
    ...(skin && !data.findSkin(skin) ? [`${source} has no skin ${skin}`] : []),
  ];
}

/** Every node without its children, also in the cells of lists, with the path `above` it. */
function* nodesOf(
  { nodes = [], ...own }: NodeSpec,
  above = '',
): Iterable<{ above: string; node: NodeSpec; below: readonly NodeSpec[] }> {
  const { cell, ...node } = own as NodeSpec & { cell?: NodeSpec };
  yield { above, node, below: nodes };
  const path = `${above}${own.name ?? own.type}.`;
  for (const child of nodes) yield* nodesOf(child, path);
  if (cell) yield* nodesOf(cell, path);
}
