import { relative, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { NodeSpec } from '../../src/engine/index.ts';
import { filesIn, write } from './files.ts';
import { Texts } from './prefabs/texts.ts';

const source = 'content/prefabs';
const target = 'resources/prefabs';

interface Written {
  /** Where a fault is to be mended. */
  readonly file: string;
  readonly prefab: NodeSpec;
}

/**
 * Each file of content/prefabs whose default export is a node becomes a prefab at the same place in resources/prefabs,
 * and all of them together "all.json": the tree of each by its address.
 */
export async function build(from = source, to = '.'): Promise<void> {
  // PixiJS asks for a browser as it loads.
  await import('../headless.ts');
  const { faultsOf } = await import('./prefabs/check.ts');
  const texts = new Texts(`${to}/resources/excel`);
  const prefabs = await read(from);
  const empty = await addEmptyPanels(prefabs);
  const faults = [...prefabs.values()].flatMap(({ file, prefab }) =>
    faultsOf(prefab, texts).map((fault) => `${file}: ${fault}`),
  );
  if (faults.length) throw new Error(`The prefabs have faults:\n${faults.join('\n')}`);
  const all = Object.fromEntries([...prefabs].map(([address, { prefab }]) => [address, prefab]));
  for (const [address, prefab] of Object.entries(all)) write(`${to}/${address}`, JSON.stringify(prefab));
  write(`${to}/${target}/all.json`, JSON.stringify(all));
  if (empty.length) console.log(`${empty.length} panels are still empty: ${empty.join(', ')}`);
}

async function read(from: string): Promise<Map<string, Written>> {
  const prefabs = new Map<string, Written>();
  for (const file of filesIn(from)) {
    const { default: prefab } = (await import(pathToFileURL(resolve(file)).href)) as { default?: NodeSpec };
    const address = `${target}/${relative(from, file).replace(/\.ts$/, '.lh')}`;
    if (prefab) prefabs.set(address, { file, prefab: plain(prefab) });
  }
  return prefabs;
}

/** What the file will hold. */
const plain = (prefab: NodeSpec): NodeSpec => JSON.parse(JSON.stringify(prefab));

/** Gives every panel that has no file yet a view with a title and a way back; answers their keys. */
async function addEmptyPanels(prefabs: Map<string, Written>): Promise<string[]> {
  const { PanelConfig } = await import('../../src/core/PanelConfig.ts');
  const { panel } = await import('../../content/prefabs/kit/index.ts');
  const missing = Object.entries(PanelConfig).filter(([, address]) => !prefabs.has(address));
  for (const [key, address] of missing)
    prefabs.set(address, { file: key, prefab: plain(panel({ titles: [key] }, [])) });
  return missing.map(([key]) => key);
}
