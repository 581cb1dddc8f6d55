import { relative, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { NodeSpec } from '../../src/engine/index.ts';
import { filesIn, write } from './files.ts';

const from = 'content/prefabs';

/** Each file of content/prefabs whose default export is a node becomes a prefab at the same place in resources/prefabs. */
export async function build(): Promise<void> {
  await import('../headless.ts');
  const { make } = await import('../../src/engine/index.ts');
  const index: string[] = [];
  for (const file of filesIn(from)) {
    const { default: prefab } = (await import(pathToFileURL(resolve(file)).href)) as { default?: NodeSpec };
    if (!prefab) continue;
    make(prefab, `${file}: `).destroy();
    const address = `resources/prefabs/${relative(from, file).replace(/\.ts$/, '.lh')}`;
    write(address, JSON.stringify(prefab));
    index.push(address);
  }
  write('resources/prefabs/index.json', JSON.stringify(index));
}
