import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import type { NodeSpec } from '../../src/engine/index.ts';
import { Checker } from '../../tools/build/prefabs/check.ts';
import { Texts } from '../../tools/build/prefabs/texts.ts';
import { build } from '../../tools/build/prefabs.ts';
import { misfits } from './misfits.ts';

const folder = mkdtempSync(join(tmpdir(), 'texts-'));
afterAll(() => rmSync(folder, { recursive: true }));

const row = (china: string, english: string) => ({ china, tc: china, english });
const tables = {
  Text: { 1: row('确定', 'Confirm'), 2: row('还剩${0}次', '${0} tries are left'), 3: row('小吃摊', 'Snack Stall') },
  Building: { 1001: { nameId: 3 }, 1002: { nameId: 0 } },
};
for (const [name, rows] of Object.entries(tables)) writeFileSync(join(folder, `${name}.json`), JSON.stringify(rows));
const texts = new Texts(folder);
const other = 'resources/prefabs/ui/Other.lh';
const { faultsOf } = new Checker({ [other]: { type: 'Label', name: 'Other', text: '1' } }, texts);

test.each<[fault: string, node: object]>([
  ['Main.Wrong: Label has no field fontsize', { type: 'Label', fontsize: 30 }],
  ['Main.Wrong: fontSize is a string, not a number', { type: 'Label', fontSize: '30' }],
  ['Main.Wrong: there is no type of node called Lable', { type: 'Lable' }],
  [
    'Main.Wrong: there is no resources/image/kit/nothing.png; to add it, create content/art/kit/nothing.png',
    { type: 'Image', skin: 'resources/image/kit/nothing.png' },
  ],
  ['Main.Wrong: there is no text Text.99', { type: 'Label', textId: 'Text.99' }],
  ['Main.Wrong: there is no text Text.98', { type: 'Label', fits: ['Text.1', 'Text.98'] }],
  ["Main.Wrong: <fnt> isn't a tag; for a plain <, write &lt;", { type: 'Label', text: '<fnt>' }],
  ['Main.Wrong: there is no picture kit/hand.png', { type: 'Label', text: "<img src='kit/hand.png' width='9'/>" }],
  [
    'Main.Wrong: two of its nodes are called Icon',
    { type: 'Node', nodes: [0, 1].map(() => ({ type: 'Image', name: 'Icon' })) },
  ],
  [
    'Main.Wrong: resources/spine/girl.skel has no animation Fly',
    { type: 'Skeleton', source: 'resources/spine/girl.skel', animation: 'Fly', skin: 'Default' },
  ],
  ['Main.Wrong: Label has no field skin', { type: 'Prefab', source: other, skin: 'resources/image/kit/hand.png' }],
  [
    'Main.Wrong: there is no resources/prefabs/ui/None.lh',
    { type: 'Prefab', source: 'resources/prefabs/ui/None.lh', x: 5 },
  ],
])('%s', async (fault, node) => {
  const wrong = { name: 'Wrong', ...node } as NodeSpec;
  const cell: NodeSpec = { type: 'Node', name: 'Cell', nodes: [wrong] };
  expect(await faultsOf({ type: 'Node', name: 'Main', nodes: [wrong] })).toEqual([fault]);
  expect(await faultsOf({ type: 'List', name: 'Main', cell })).toEqual([fault.replace('Main', 'Main.Cell')]);
});

test('a prefab can contain another one by its address', async () => {
  const nested = { type: 'Prefab', source: other, text: '2', x: 5, nodes: [{ type: 'Node', name: 'More' }] } as const;
  expect(await faultsOf({ type: 'Node', name: 'Main', nodes: [nested] })).toEqual([]);
});

test('a fault stops the build, which names the file', async () => {
  await expect(build('tests/prefabs/faulty', folder)).rejects.toThrow(
    'Mistakes in the prefabs:\ntests/prefabs/faulty/Panel.ts: Main.Title: Label has no field fontsize',
  );
});

test.each([
  ['Text.2 5', ['5 tries are left']],
  ['Text.2', ['999 tries are left']],
  ['Text.*', ['Confirm', '999 tries are left', 'Snack Stall']],
  ['Text.Building.nameId', ['Snack Stall']],
  ['99:59', ['99:59']],
])('the sample %s stands for %j', (sample, words) => {
  expect(texts.words(sample, 'english')).toEqual(words);
});

test.each<[string, object, string[]]>([
  ['a text that fits', { width: 120, textId: 'Text.1' }, []],
  ['one too wide in English', { width: 70, textId: 'Text.1' }, [', english: "Confirm" needs 114 × 38, has 70 × 40']],
  ['one that fits once it shrinks a little', { width: 92, overflow: 'shrink', fits: ['Text.1'] }, []],
  [
    'one that would shrink too far',
    { width: 85, overflow: 'shrink', fits: ['Text.1'] },
    [', english: "Confirm" needs 114 × 38, has 85 × 40'],
  ],
  [
    'one with too many lines',
    { width: 120, wrap: true, fits: ['Text.2 5'] },
    [', english: "5 tries are left" needs 98 × 75, has 120 × 40'],
  ],
  [
    'a word that would be broken',
    { width: 90, height: 80, wrap: true, fits: ['Text.1'] },
    [', english: "Confirm" needs 114 × 75, has 90 × 80'],
  ],
  ['a text that nobody knows', { width: 90 }, [': neither textId nor fits says what will stand here']],
])("the check for texts that don't fit: %s", (_, fields, faults) => {
  const label = { type: 'Label', name: 'Label', height: 40, ...fields } as NodeSpec;
  const list: NodeSpec = { type: 'List', name: 'List', cell: { type: 'Node', name: 'Cell', nodes: [label] } };
  expect(misfits({ type: 'Node', name: 'Main', nodes: [label, list] }, texts)).toEqual(
    ['Main.Label', 'Main.List.Cell.Label'].flatMap((path) => faults.map((fault) => path + fault)),
  );
});
