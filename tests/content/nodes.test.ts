import { readFileSync } from 'node:fs';
import { transform } from 'esbuild';
import { expect, test } from 'vitest';
import { ControlConfig, PanelConfig, type PanelKey } from '../../src/core/PanelConfig.ts';
import { fill } from '../../src/core/PanelMethod.ts';
import type { RootOf } from '../../src/core/screens.ts';
import { make, type NodeSpec } from '../../src/engine/index.ts';
import type { Actions } from '../../src/panels/Panel.ts';
import { filesIn } from '../../tools/build/files.ts';
import { typesOf } from '../../tools/build/prefabs/types.ts';
import { expectConsole } from '../harness/console.ts';
import { Player } from '../harness/player.ts';

const prefabs: Record<string, NodeSpec> = JSON.parse(readFileSync('resources/prefabs/all.json', 'utf8'));

/** Names in quotes, such as those of spoken entries. Actions have none. */
const quoted = new Set(filesIn('src').flatMap((file) => readFileSync(file, 'utf8').match(/(?<=')\w+(?=')/g) ?? []));

/** Nodes that code puts there while the panel is open. */
const made = /^(ClickBox|Bubble_Node)_\d+$/;

/** The names of all nodes of a prefab, also those of prefabs in it and in the cells of lists. */
function* namesIn(spec: NodeSpec): Iterable<string> {
  const { name, nodes = [], cell, source = '' } = spec as NodeSpec & { cell?: NodeSpec; source?: string };
  if (name) yield name;
  for (const node of [...nodes, cell, prefabs[source]]) if (node) yield* namesIn(node);
}

test('every action of a panel belongs to a node or a spoken entry', async () => {
  await Player.sighted();
  const missing = Object.entries(ControlConfig).flatMap(([key, Control]) => {
    const { actions = {} } = new Control() as unknown as { actions?: Actions };
    const names = new Set(namesIn(prefabs[PanelConfig[key as PanelKey]] as NodeSpec));
    const isThere = (name: string) => names.has(name) || names.has(name.replace(/^Button_/, ''));
    return Object.keys(actions)
      .filter((name) => !isThere(name) && !quoted.has(name) && !made.test(name))
      .map((name) => `${key} has no node ${name}`);
  });
  expect(missing).toEqual([]);
});

test('the type checker knows the nodes of a screen, and refuses other names', () => {
  const root = make(prefabs[PanelConfig.Dialog] as NodeSpec) as RootOf<'Dialog'>;
  const box = root.find('TextBox');
  fill(box, { 'Title.Label': 'Sell this?' });
  expect(box.find('Title.Label').text).toBe('Sell this?');
  // @ts-expect-error: a spelling mistake
  fill(box, { 'Titel.Label': 'Sell this?' });
  expectConsole('No node at Node.TextBox.Titel.Label');
  // @ts-expect-error: this node is on another screen
  expect(root.find('RewardBox')).toBeUndefined();
  expectConsole('No node at Node.RewardBox');
  // @ts-expect-error: a spelling mistake in the cells of a list
  fill(root.find('ContainBox.List_4').cellAt(0), { 'Number.Lable': '2' });
});

test('a node may have any name, and the types of the screens can still be read', async () => {
  const box = { type: 'Node', name: "Ann's 2nd-best 箱", nodes: [{ type: 'Label', name: 'Hello' }] } as const;
  const types = typesOf({ ...prefabs, [PanelConfig.Dialog]: { type: 'Node', nodes: [box] } });
  await transform(types, { loader: 'ts' });
  expect(types).toContain(`${JSON.stringify(`${box.name}.Hello`)}: Label;`);
});
