import { beforeEach, expect, test } from 'vitest';
import {
  type Button,
  clock,
  frames,
  type Image,
  type Label,
  type List,
  listRow,
  make,
  type NodeSpec,
  ScrollPanel,
  stage,
  type Touch,
} from '../../src/engine/index.ts';
import { Fingers } from '../harness/fingers.ts';
import { newStage } from '../harness/stage.ts';

const cell: NodeSpec = {
  type: 'Node',
  width: 100,
  height: 50,
  nodes: [
    { type: 'Label', name: 'Name' },
    { type: 'Image', name: 'Icon' },
    { type: 'Button', name: 'Buy', x: 60, width: 40, height: 50 },
    { type: 'List', name: 'Stars', repeatY: 1, cell: { type: 'Node', width: 5, height: 5 } },
  ],
};
const rows = (count: number) => Array.from({ length: count }, (_, i) => ({ Name: `row ${i}`, id: i }));

let fingers: Fingers;
let taps: string[];

beforeEach(() => {
  fingers = new Fingers(newStage());
  taps = [];
  stage.on('tap', ({ target }: Touch) => {
    const row = target && listRow(target);
    taps.push(`${target?.name} of ${row?.record.id}`);
  });
});

function listOf(fields: Partial<NodeSpec & { type: 'List' }>, array: unknown[] = []): List {
  const list = stage.root.add(make<List>({ type: 'List', cell, ...fields } as NodeSpec));
  list.array = array;
  return list;
}

const nameAt = (list: List, index: number) => list.cellAt(index)?.find<Label>('Name')?.text;

test('a record fills the children of its cell by name, each in its own way', () => {
  const record = { Name: 7, Icon: 'a.png', Buy: { skin: 'b.png', visible: false }, Stars: [1, 2, 3], id: 5 };
  const seen: unknown[] = [];
  const list = listOf({});
  list.render = (shown, index) => seen.push([shown.dataSource, index]);
  list.array = [record];
  const shown = list.cellAt(0);
  expect(shown?.find<Label>('Name')?.text).toBe('7');
  expect(shown?.find<Image>('Icon')?.skin).toBe('a.png');
  expect(shown?.find<Button>('Buy')).toMatchObject({ skin: 'b.png', visible: false });
  expect(shown?.find('Stars')?.width).toBe(15);
  record.Name = 8;
  list.refresh();
  expect(nameAt(list, 0)).toBe('8');
  expect(seen).toEqual([
    [record, 0],
    [record, 0],
  ]);
});

test.each<[string, Partial<NodeSpec & { type: 'List' }>, number, number[]]>([
  ['one column as long as its data', {}, 3, [100, 150]],
  ['columns and visible rows', { repeatX: 2, repeatY: 2, spaceX: 10, spaceY: 4 }, 9, [210, 104]],
  ['one row runs sideways', { repeatY: 1, spaceX: 10 }, 3, [320, 50]],
  ['as many columns as fit', { width: 330, height: 60, spaceX: 10 }, 9, [330, 60]],
  ['no larger than its cells', { fit: true, repeatX: 5, width: 500, height: 500 }, 3, [300, 50]],
  ['no larger than its cells and the bar, up to a limit', { fit: true, repeatX: 2, repeatY: 2 }, 9, [212, 100]],
  ['nothing to show', { fit: true, repeatX: 1 }, 0, [0, 0]],
])('the size of a list: %s', (_, fields, count, size) => {
  const list = listOf(fields, rows(count));
  expect([list.width, list.height]).toEqual(size);
});

test('a list of ten thousand rows makes only one screen of cells, wherever it is scrolled', () => {
  const list = listOf({ width: 210, height: 220, repeatX: 2, spaceX: 10, spaceY: 5 }, rows(10_000));
  const made = new Set(list.nodes);
  for (const index of [5001, 0, 9999]) {
    list.scrollTo(index);
    expect(nameAt(list, index)).toBe(`row ${index}`);
    for (const node of list.nodes) made.add(node);
  }
  expect(list.scrollY).toBe(list.endY);
  expect(list.cellAt(0)).toBeUndefined();
  expect(made.size).toBeLessThanOrEqual(12);
  list.array = rows(3);
  expect([list.scrollY, nameAt(list, 0), list.clip]).toEqual([0, 'row 0', false]);
});

test('a list as high as a single row scrolls from one row to the next', () => {
  const list = listOf({ width: 100, height: 50, spaceY: 8 }, rows(3));
  expect(nameAt(list, 0)).toBe('row 0');
  list.scrollTo(2);
  expect([list.scrollY, nameAt(list, 2)]).toEqual([116, 'row 2']);
});

test.each([
  ['a drag that scrolls is no tap', 85, 1],
  ['a finger that trembles taps', 92, 2],
])('a tap finds the child and the record of its cell; %s', async (_, end, count) => {
  const list = listOf({ width: 100, height: 200 }, rows(100));
  await fingers.tap(list.cellAt(2)?.find('Buy') ?? '');
  expect(taps).toEqual(['Buy of 2']);
  // Short enough to end on the button that it began on, which has moved along.
  await fingers.drag({ x: 80, y: 120 }, { x: 80, y: end }, { ms: 400 });
  expect(list.scrollY).toBeGreaterThan(0);
  expect(taps).toHaveLength(count);
});

test.each([
  [50, 0],
  [700, 1],
])('a tap %i ms after a flick to the end of the list counts %i times', async (pause, count) => {
  listOf({ width: 100, height: 200 }, rows(9));
  stage.touch('down', 1, 50, 190);
  await fingers.time.advance(100);
  for (const type of ['move', 'up'] as const) stage.touch(type, 1, 50, 40);
  for (let passed = 0; passed < pause; passed += 16) await fingers.time.advance(16);
  await fingers.longPress(50, { x: 80, y: 100 });
  expect(taps).toHaveLength(count);
});

test('a list keeps scrolling after a quick drag, and returns from beyond its ends', async () => {
  const list = listOf({ width: 100, height: 200 }, rows(100));
  stage.touch('down', 1, 50, 150);
  for (let y = 130; y >= 50; y -= 20) {
    await fingers.time.advance(16);
    stage.touch('move', 1, 50, y);
  }
  const held = list.scrollY;
  stage.touch('up', 1, 50, 50);
  await fingers.time.advance(2000);
  expect(list.scrollY).toBeGreaterThan(held + 100);
  list.scrollTo(0);
  // A busy phone reports only one movement of a flick.
  stage.touch('down', 1, 50, 190);
  await fingers.time.advance(100);
  for (const type of ['move', 'up'] as const) stage.touch(type, 1, 50, 10);
  await fingers.time.advance(2000);
  expect(list.scrollY).toBeGreaterThan(180);
  list.scrollTo(0);
  await fingers.drag({ x: 50, y: 20 }, { x: 50, y: 180 });
  // A touch stops it on its way back.
  await fingers.longPress(50, { x: 50, y: 100 });
  await fingers.time.advance(2000);
  expect([list.scrollY, frames.count]).toEqual([0, 0]);
});

test('a list that is released beyond its end returns smoothly', async () => {
  const list = listOf({ width: 100, height: 400 }, rows(40));
  stage.touch('down', 1, 50, 100);
  for (const y of [150, 200, 250, 300]) stage.touch('move', 1, 50, y);
  await fingers.time.advance(100);
  stage.touch('up', 1, 50, 300);
  const steps: number[] = [];
  for (let last = list.scrollY; last < -1; last = list.scrollY) {
    await fingers.time.advance(17);
    steps.push(list.scrollY - last);
  }
  const fastest = Math.max(...steps);
  expect(steps[0]).toBeLessThan(0.7 * fastest);
  expect(steps.at(-1)).toBeLessThan(0.2 * fastest);
});

test('a list whose rows all fit does not scroll', async () => {
  const list = listOf({ width: 100, height: 200 }, rows(4));
  await fingers.drag({ x: 50, y: 180 }, { x: 50, y: 20 });
  stage.wheel(50, 50, -100);
  expect([list.scrollY, list.clip]).toEqual([0, false]);
});

test('a list that scrolls ends with a whole row, and shows nothing of the next one', () => {
  const list = listOf({ width: 100, height: 489, spaceY: 8 }, rows(20));
  expect([list.cellAt(8)?.y, list.cellAt(9)]).toEqual([489 - 50, undefined]);
});

test('fingers and wheel scroll the innermost part that can move in their direction', async () => {
  const panel = stage.root.add(new ScrollPanel());
  panel.resize(200, 200);
  const row = panel.add(make<List>({ type: 'List', width: 200, height: 50, repeatY: 1, cell }));
  const long = panel.add(make({ type: 'Node', y: 50, width: 200, height: 500 }));
  row.array = rows(10);
  await fingers.drag({ x: 150, y: 25 }, { x: 50, y: 25 }, { ms: 2000 });
  expect([row.scrollX > 50, panel.scrollY]).toEqual([true, 0]);
  const { scrollX } = row;
  await fingers.drag({ x: 100, y: 40 }, { x: 100, y: 10 }, { ms: 2000 });
  expect([row.scrollX, panel.scrollY > 5]).toEqual([scrollX, true]);
  panel.scrollTo(0, 0);
  stage.wheel(100, 25, -40);
  expect([row.scrollX, panel.scrollY]).toEqual([scrollX + 40, 0]);
  row.scrollTo(9);
  stage.wheel(100, 25, -40);
  expect(panel.scrollY).toBe(40);
  long.height = 100;
  expect([panel.scrollY, panel.endY]).toEqual([0, 0]);
});

test('cells that were made in advance show the first rows, and no more are made than fit into the list', () => {
  const list = listOf({ width: 210, height: 100, spaceX: 10 });
  while (list.stock());
  const cells = [...list.nodes];
  expect([cells.length, cells.some(({ visible }) => visible)]).toEqual([4, false]);
  list.array = rows(9);
  expect([list.nodes.length, nameAt(list, 3)]).toEqual([4, 'row 3']);
  expect(cells).toContain(list.cellAt(3));
  expect(list.stock()).toBe(false);
});

test('a row counts as replaced only for a moment, even if the clock of the device is set back', () => {
  let now = 1_000_000;
  clock.use({ now: () => now, after: () => () => {} });
  const list = listOf({}, [{ Name: 'Rice' }]);
  now += 5000;
  list.array = [{ Name: 'Eggs' }];
  expect([list.isOther(0, now - 200), list.isOther(0, now + 200)]).toEqual([true, false]);
  now -= 500_000;
  expect(list.isOther(0, now)).toBe(false);
});
