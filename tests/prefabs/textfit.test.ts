import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { loader, type NodeSpec } from '../../src/engine/index.ts';
import { Texts } from '../../tools/build/prefabs/texts.ts';
import gallery from './gallery.ts';
import dialog from './gallery-dialog.ts';
import { misfits } from './misfits.ts';

test('every text of every prefab fits its box in every language', async () => {
  const all: Record<string, NodeSpec> = JSON.parse(readFileSync('resources/prefabs/all.json', 'utf8'));
  // They may stand in each other by their addresses.
  await loader.load(Object.keys(all), 'prefab');
  const texts = new Texts();
  const found = Object.entries({ ...all, gallery, dialog }).flatMap(([address, prefab]) =>
    misfits(prefab, texts).map((fault) => `${address}: ${fault}`),
  );
  expect(found).toEqual([]);
});
