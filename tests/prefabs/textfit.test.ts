import { expect, test } from 'vitest';
import { loader, type NodeSpec } from '../../src/engine/index.ts';
import { filesIn } from '../../tools/build/files.ts';
import { Texts } from '../../tools/build/prefabs/texts.ts';
import gallery from './gallery.ts';
import dialog from './gallery-dialog.ts';
import { misfits } from './misfits.ts';

test('every text of every prefab fits its box in every language', async () => {
  const files = filesIn('resources/prefabs').filter((file) => file.endsWith('.lh'));
  // Prefabs can contain each other by their addresses.
  await loader.load(files, 'prefab');
  const all = Object.fromEntries(files.map((file) => [file, loader.get<NodeSpec>(file) as NodeSpec]));
  const texts = new Texts();
  const found = Object.entries({ ...all, gallery, dialog }).flatMap(([address, prefab]) =>
    misfits(prefab, texts).map((fault) => `${address}: ${fault}`),
  );
  expect(found).toEqual([]);
});
