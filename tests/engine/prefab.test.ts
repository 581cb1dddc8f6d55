import { expect, test } from 'vitest';
import {
  type Button,
  device,
  type Label,
  type List,
  loader,
  make,
  type NodeSpec,
  texts,
} from '../../src/engine/index.ts';

const inPanel = (node: object) => ({
  type: 'Node',
  name: 'Panel',
  nodes: [{ type: 'Node', name: 'Box', nodes: [node] }],
});

test.each([
  [{ type: 'Lable', name: 'A' }, 'Panel.Box.A: there is no type of node called Lable'],
  [{ type: 'Label', name: 'A', txet: '' }, 'Panel.Box.A: Label has no field txet'],
  [{ type: 'Label', name: 'A', text: 5 }, 'Panel.Box.A: text is a number, not a string'],
  [{ type: 'Image', children: [] }, 'Panel.Box.Image: Image has no field children'],
  [{ type: 'Prefab', name: 'A', source: 'none.lh' }, 'Panel.Box.A: none.lh has not been loaded'],
])('%j is refused with the path of its node', (node, message) => {
  expect(() => make(inPanel(node) as NodeSpec)).toThrow(message);
});

test('loading a prefab loads the prefabs inside it, and its fields replace theirs', async () => {
  const files: Record<string, NodeSpec> = {
    'panel.lh': { type: 'Node', nodes: [{ type: 'Prefab', source: 'title.lh', name: 'Title', x: 5 }] },
    'title.lh': { type: 'Button', x: 1, width: 90, label: 'Back' },
  };
  const read = device.read;
  device.read = async (url) => new TextEncoder().encode(JSON.stringify(files[url]));
  await loader.load(['panel.lh'], 'prefab');
  device.read = read;
  const title = make(loader.get('panel.lh') as NodeSpec).find<Button>('Title');
  expect(title).toMatchObject({ x: 5, width: 90, label: 'Back' });
  expect(title?.find<Label>('Label')?.text).toBe('Back');
});

test('the text of a label with a textId comes from the source that the game sets', () => {
  texts.source = (reference) => `the words of ${reference}`;
  const label = make<Label>({ type: 'Label', textId: 'Text.10024', fits: ['999/999'] });
  texts.source = (reference) => reference;
  expect(label.text).toBe('the words of Text.10024');
});

test('nodes that are made from one description share nothing', () => {
  const spec: NodeSpec = { type: 'List', repeatY: 1, cell: { type: 'Node', width: 5, height: 5 } };
  const [a, b] = [make<List>(spec), make<List>(spec)];
  a.array = [1, 2];
  expect([a.width, b.width, b.array]).toEqual([10, 0, []]);
});
