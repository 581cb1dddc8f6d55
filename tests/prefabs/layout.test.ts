import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { arrange, column, label, layers, list, row, touch } from '../../content/prefabs/kit/index.ts';
import type { NodeSpec } from '../../src/engine/index.ts';

const block = (name: string, width?: number, height?: number, more: object = {}): NodeSpec => ({
  type: 'Node',
  name,
  ...(width && { width }),
  ...(height && { height }),
  ...more,
});

/** Name, place and size of each child: "A 10,20 100×50". */
const places = ({ nodes = [] }: NodeSpec) =>
  nodes.map(({ name, x, y, width, height }) => `${name} ${x},${y} ${width}×${height}`);

test.each<[string, NodeSpec, string[]]>([
  [
    'a column gives the rest of its height to the part without one',
    column({ width: 300, height: 500, gap: 10, pad: 20 }, [block('A', 100, 50), block('B'), block('C', 260, 40)]),
    ['A 100,20 100×50', 'B 20,80 260×350', 'C 20,440 260×40'],
  ],
  [
    'a row gathers its parts in the middle',
    row({ width: 300, height: 100, gap: 20 }, [block('A', 80, 60), block('B', 100, 100)]),
    ['A 50,20 80×60', 'B 150,0 100×100'],
  ],
  [
    'a box is as large as its parts need',
    layers({ width: 400, height: 300 }, [row('Box', [block('A', 80, 60), block('B', 100, 100)])]),
    ['Box 110,100 180×100'],
  ],
  [
    'a box without a name leaves its parts, and its plate under them, to the box around it',
    column({ width: 200, height: 200 }, [
      block('A', 200, 50),
      row({ ground: 'cell', pad: 10 }, [block('B'), block('C')]),
    ]),
    ['A 0,0 200×50', 'undefined 0,50 200×150', 'B 10,60 90×130', 'C 100,60 90×130'],
  ],
  [
    'a part with a place of its own stays there, and turns about its anchor',
    layers({ width: 200, height: 200 }, [
      block('A', 50, 50, { x: 7, y: 9 }),
      block('B', 100, 40, { anchorX: 0.5, anchorY: 1 }),
    ]),
    ['A 7,9 50×50', 'B 100,120 100×40'],
  ],
  [
    'a part that keeps to the edges of its box has the room between them for its own parts',
    layers({ width: 200, height: 100 }, [
      row({ name: 'Bar', layout: { left: 10, right: 10, bottom: 0 }, height: 40 }, [block('A')]),
    ]),
    ['Bar undefined,undefined 180×40'],
  ],
])('%s', (_, box, expected) => {
  expect(places(arrange(box))).toEqual(expected);
});

test('a cell is as wide as its column, and the scroll bar runs beside it', () => {
  const friends = list(
    'Friends',
    { columns: 2, gap: 10, width: 310 },
    row({ height: 80 }, [label('Name', { fits: [] })]),
  );
  const { cell, width } = arrange(friends) as { cell: NodeSpec; width: number };
  expect([cell.width, cell.height, width]).toEqual([150, 80, 322]);
  expect(arrange(arrange(friends)).width).toBe(322);
});

test('buttons in the lists of dialogs are large enough for a finger', () => {
  const prefabs: Record<string, NodeSpec> = JSON.parse(readFileSync('resources/prefabs/all.json', 'utf8'));
  const small = (node: NodeSpec, path: string): string[] => {
    const cell = node.type === 'List' && node.cell;
    const own = node.type === 'Button' && Math.min(node.width ?? 0, node.height ?? 0) < touch ? [path] : [];
    return [
      ...own,
      ...[...(node.nodes ?? []), ...(cell ? [cell] : [])].flatMap((part) => small(part, `${path}.${part.name}`)),
    ];
  };
  const lists = ({ nodes = [], ...node }: NodeSpec): NodeSpec[] => [
    ...(node.type === 'List' ? [node as NodeSpec] : []),
    ...nodes.flatMap(lists),
  ];
  const dialogs = Object.entries(prefabs).filter(([address]) => /panel\/(common|load|other)\//.test(address));
  expect(dialogs.flatMap(([address, panel]) => lists(panel).flatMap((list) => small(list, address)))).toEqual([]);
});

test('parts that need more space than there is are refused, with the path of their box', () => {
  const box = column({ name: 'Main', width: 200, height: 100 }, [
    row('Buttons', [block('A', 150, 50), block('B', 150, 50)]),
  ]);
  expect(() => arrange(box)).toThrow('Main: its parts need a width of 300, there are 200');
});

test('a field that has no effect on a box without a name is refused', () => {
  const box = layers({ name: 'Main', width: 200, height: 100 }, [row({ visible: false }, [block('A', 50, 50)])]);
  expect(() => arrange(box)).toThrow('Main.row: visible means nothing for a box without a name');
});
