import { beforeEach, expect, test } from 'vitest';
import { area, Button, DESIGN, type HitArea, Node, stage, type Touch } from '../../src/engine/index.ts';

/** A node that can be pressed. */
function box(name: string, x: number, y: number, size: number, parent: Node = stage.root): Node {
  const node = parent.add(new Node());
  node.name = name;
  node.x = x;
  node.y = y;
  node.resize(size, size);
  node.mouseThrough = false;
  return node;
}

let told: string[];
const hear = (...types: Touch['type'][]) => {
  for (const type of types) stage.on(type, (touch: Touch) => told.push(`${type} ${touch.target?.name}`));
};

beforeEach(() => {
  stage.reset();
  told = [];
});

test('the deepest node gets a touch first, then its ancestors, then the stage', () => {
  const panel = box('panel', 100, 100, 400);
  const button = box('button', 50, 50, 100, panel);
  for (const node of [button, panel])
    node.on('press', (touch: Touch) => told.push(`${node.name}: ${touch.target?.name}`));
  hear('press');
  stage.touch('down', 1, 160, 160);
  expect(told).toEqual(['button: button', 'panel: button', 'press button']);
});

test('a tap counts only on the node where the finger landed', () => {
  const panel = box('panel', 0, 0, 700);
  box('a', 0, 0, 100, panel);
  box('b', 200, 0, 100, panel);
  hear('tap');
  stage.touch('down', 1, 50, 50);
  stage.touch('up', 1, 250, 50);
  expect(told).toEqual([]);
  stage.touch('down', 1, 250, 50);
  stage.touch('up', 1, 260, 60);
  expect(told).toEqual(['tap b']);
});

test.each([
  ['slides a little off its edge, taps it', 60, () => {}, ['tap']],
  ['slides further, makes no tap', 61, () => {}, []],
  ['rests while it drifts away, taps it', 0, (node: Node) => Object.assign(node, { x: 200 }), ['tap']],
  ['rests while something covers it, makes no tap', 0, () => box('cover', 0, 0, 300), []],
])('a finger that lands on a node and %s', (_, way, meanwhile, taps) => {
  const node = box('node', 0, 0, 100);
  node.on('tap', () => told.push('tap'));
  stage.touch('down', 1, 90, 50);
  meanwhile(node);
  stage.touch('up', 1, 90 + way, 50);
  expect(told).toEqual(taps);
});

test('a button over the whole design is pressed anywhere on a wider or longer screen', () => {
  stage.root.resize(1100, 1700);
  const page = box('page', 190, 70, 0);
  const button = page.add(new Button());
  button.name = 'anywhere';
  button.resize(DESIGN.width, DESIGN.height);
  box('in front', 300, 300, 100, page);
  hear('press');
  for (const [x, y] of [
    [5, 5],
    [1095, 1695],
    [550, 450],
  ] as const)
    stage.touch('down', 1, x, y);
  button.resize(DESIGN.width, DESIGN.height - 1);
  stage.touch('down', 1, 5, 5);
  expect(told).toEqual(['press anywhere', 'press anywhere', 'press in front', 'press undefined']);
});

test('a touch makes no tap if the system cancels it, a list scrolls with it, or its node is destroyed', () => {
  const node = box('node', 0, 0, 100);
  hear('tap', 'release');
  stage.touch('down', 1, 50, 50);
  stage.touch('cancel', 1, 50, 50);
  stage.touch('down', 1, 50, 50);
  stage.dropTap(1);
  stage.touch('up', 1, 50, 50);
  stage.touch('down', 1, 50, 50);
  node.destroy();
  stage.touch('up', 1, 50, 50);
  expect(told).toEqual(['release node', 'release node', 'release undefined']);
});

test('a node that moves along with a finger is touched until the finger lifts', () => {
  box('row', 0, 0, 100).on('leave', () => told.push('row is left'));
  box('other', 200, 0, 100);
  hear('move', 'release');
  stage.touch('down', 1, 50, 50);
  stage.dropTap(1);
  stage.touch('move', 1, 250, 50);
  stage.touch('up', 1, 250, 50);
  expect(told).toEqual(['move row', 'row is left', 'release other']);
});

test('a touch blocker that is switched off during a touch lets the next movement through', () => {
  box('below', 0, 0, 500);
  const blocker = box('blocker', 0, 0, 500);
  hear('press', 'move', 'tap');
  stage.touch('down', 1, 50, 50);
  blocker.mouseEnabled = false;
  stage.touch('move', 1, 60, 50);
  stage.touch('up', 1, 60, 50);
  expect(told).toEqual(['press blocker', 'move below']);
});

test('a trembling finger does not drag, and one that has left its place drags until it lifts', () => {
  box('node', 0, 0, 500);
  hear('drag', 'dragEnd');
  stage.touch('down', 1, 100, 100);
  stage.touch('move', 1, 110, 90);
  expect(told).toEqual([]);
  stage.touch('move', 1, 130, 90);
  stage.touch('move', 1, 101, 100);
  stage.touch('up', 1, 101, 100);
  expect(told).toEqual(['drag node', 'drag node', 'dragEnd node']);
});

test('a touch lists all fingers in the order in which they landed, and each of them lifts once', () => {
  const fingers: string[] = [];
  for (const type of ['press', 'move', 'release'])
    stage.on(type, (touch: Touch) =>
      fingers.push(`${type} ${touch.id}: ${touch.fingers.map((f) => `${f.id}@${f.x}`)}`),
    );
  stage.touch('down', 7, 10, 0);
  stage.touch('down', 3, 20, 0);
  stage.touch('move', 7, 15, 0);
  stage.touch('up', 7, 15, 0);
  stage.touch('up', 7, 15, 0);
  stage.touch('up', 3, 20, 0);
  expect(fingers).toEqual([
    'press 7: 7@10',
    'press 3: 7@10,3@20',
    'move 7: 7@15,3@20',
    'release 7: 3@20',
    'release 3: ',
  ]);
});

test('a node gets a leave event when the finger leaves it, its ancestors only when it leaves them as well', () => {
  const panel = box('panel', 0, 0, 300);
  const button = box('button', 0, 0, 100, panel);
  for (const node of [button, panel]) node.on('leave', () => told.push(node.name));
  stage.touch('down', 1, 50, 50);
  stage.touch('move', 1, 200, 200);
  expect(told).toEqual(['button']);
  stage.touch('move', 1, 500, 500);
  expect(told).toEqual(['button', 'panel']);
});

test('a node gets a leave event when something covers it before the finger lifts', () => {
  const button = box('button', 0, 0, 100);
  button.on('leave', () => told.push('leave'));
  stage.touch('down', 1, 50, 50);
  box('cover', 0, 0, 100);
  hear('release');
  stage.touch('up', 1, 50, 50);
  expect(told).toEqual(['leave', 'release cover']);
});

const square = area.rectangle(0, 0, 100, 100);
const triangle = area.polygon(0, 0, 100, 0, 0, 100);
const shapes: [string, HitArea, inside: [number, number], outside: [number, number]][] = [
  ['rectangle', square, [99, 99], [101, 50]],
  ['polygon', triangle, [30, 30], [70, 70]],
  ['union', area.union(triangle, area.polygon(300, 0, 400, 0, 300, 100)), [330, 30], [200, 30]],
  ['rectangle with a round hole', area.without(square, area.circle(100, 100, 50)), [50, 50], [80, 80]],
];
test.each(shapes)('hit area: %s', (_, shape, inside, outside) => {
  const node = box('node', 0, 0, 500);
  node.hitArea = shape;
  hear('press');
  stage.touch('down', 1, ...inside);
  stage.touch('down', 2, ...outside);
  expect(told).toEqual(['press node', 'press undefined']);
});

test.each([
  ['a narrower screen', 1080, 2400, 720, 1600, 1.5],
  ['a tablet', 1536, 2048, 1170, 1560, 2048 / 1560],
  ['the design', 360, 780, 720, 1560, 0.5],
  ['a page that is hidden', 0, 0, 0, 0, 1],
])('the stage covers %s', (_, width, height, stageWidth, stageHeight, scale) => {
  expect(stage.fit(width, height)).toBeCloseTo(scale);
  expect([stage.width, stage.height]).toEqual([expect.closeTo(stageWidth), expect.closeTo(stageHeight)]);
  stage.fit(720, 1560);
});

test("fingers whose end was never reported are lifted without a tap, and don't count with the next one", () => {
  box('node', 0, 0, 100);
  const fingers: number[] = [];
  stage.on('press', (touch: Touch) => fingers.push(touch.fingers.length));
  hear('release', 'tap');
  for (const id of [1, 2]) stage.touch('down', id, 50, 50);
  stage.lift();
  stage.touch('down', 3, 50, 50);
  stage.touch('up', 1, 50, 50);
  expect([told, fingers]).toEqual([
    ['release node', 'release node'],
    [1, 2, 1],
  ]);
});
