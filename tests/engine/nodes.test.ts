import { beforeEach, expect, test } from 'vitest';
import {
  Animator,
  frames,
  HBox,
  Label,
  type Layout,
  Node,
  Script,
  ScrollPanel,
  Skeleton,
  stage,
  tweens,
} from '../../src/engine/index.ts';
import { expectConsole } from '../harness/console.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

let time: TestTime;

beforeEach(() => {
  time = newStage();
});

function box(name: string, width = 0, height = width, parent: Node = stage.root): Node {
  const node = parent.add(new Node());
  node.name = name;
  node.resize(width, height);
  return node;
}

test.each<[Layout, number[]]>([
  [{ left: 10, top: 20 }, [10, 20, 100, 50]],
  [{ right: 10, bottom: 20 }, [290, 130, 100, 50]],
  [{ centerX: 5, centerY: -5 }, [155, 70, 100, 50]],
  [{ left: 10, right: 30, top: 0, bottom: 0 }, [10, 0, 360, 200]],
])('%j places a node in a parent of 400 × 200, whatever its anchor', (layout, place) => {
  const parent = box('parent', 10);
  const node = box('node', 100, 50, parent);
  node.layout = layout;
  parent.resize(400, 200);
  const [x = 0, y = 0, width = 0, height = 0] = place;
  expect([node.x, node.y, node.width, node.height]).toEqual(place);
  node.anchorX = node.anchorY = 0.5;
  expect([node.x, node.y]).toEqual([x + width / 2, y + height / 2]);
});

test('moving a node ends its layout in that direction, until the layout is set again', () => {
  const node = box('node', 100);
  node.layout = { right: 0, bottom: 0 };
  const { layout } = node;
  node.x = 5;
  stage.root.resize(1000, 2000);
  expect([node.x, node.y]).toEqual([5, 1900]);
  node.layout = layout;
  expect([node.x, node.y]).toEqual([900, 1900]);
});

test.each([Node, ScrollPanel])(
  'siblings are sorted by zOrder and then by when they were added, and one that is added again comes to the top',
  (Parent) => {
    const parent = stage.root.add(new Parent());
    parent.resize(10, 10);
    const [a, b, c, d] = ['a', 'b', 'c', 'd'].map((name) => box(name, 10, 10, parent)) as [Node, Node, Node, Node];
    const order = () => parent.nodes.map((node) => node.name).join('');
    a.zOrder = 0.5;
    d.zOrder = -1;
    expect(order()).toBe('dbca');
    a.zOrder = d.zOrder = 0;
    expect(order()).toBe('abcd');
    parent.add(b);
    expect(order()).toBe('acdb');
    parent.add(b, 1);
    expect(order()).toBe('abcd');
    c.mouseThrough = d.mouseThrough = false;
    c.zOrder = 1;
    expect(stage.root.hit(5, 5)).toBe(c);
  },
);

test('a node keeps the zOrder that it had before it was added', () => {
  const parent = stage.root.add(new Node());
  for (const [name, zOrder] of [
    ['a', 0],
    ['b', -1],
    ['c', 2],
    ['d', 1],
  ] as const)
    parent.add(Object.assign(new Node(), { name, zOrder }));
  expect(parent.nodes.map((node) => node.name).join('')).toBe('badc');
});

test('points are converted between the stage and a node through every transform', () => {
  const outer = box('outer', 200);
  const panel = outer.add(new ScrollPanel());
  const node = box('node', 50, 50, panel);
  node.x = 300;
  Object.assign(outer, { x: 100, y: 200, angle: 90, anchorX: 0.5, skewX: 20 });
  outer.scale.set(-2, 0.5);
  panel.resize(100, 100);
  panel.scrollTo(120, 0);
  node.scale.set(-1, 1);
  const there = node.toStage(10, 20);
  expect(node.fromStage(there.x, there.y)).toEqual({ x: expect.closeTo(10), y: expect.closeTo(20) });
  expect(outer.toStage(100, 0)).toEqual({ x: expect.closeTo(100), y: expect.closeTo(200) });
});

test('a wrong path finds nothing, and is reported once', () => {
  box('b', 0, 0, box('a'));
  expectConsole('No node at root.a.x.b');
  expect(stage.find('root.a.b')?.name).toBe('b');
  expect([stage.find('root.a.x.b'), stage.root.find('a.x.b')]).toEqual([undefined, undefined]);
  const warned = console.warn;
  console.warn = () => expect.unreachable();
  stage.find('root.a.x.b');
  console.warn = warned;
});

test('a destroyed node leaves nothing running, and can be destroyed again', async () => {
  const parent = box('parent');
  const node = box('node', 0, 0, parent);
  const heard: string[] = [];
  tweens.to(node, { x: 100 }, 1000, { done: () => heard.push('tween') });
  tweens.to(node.scale, { x: 2 }, 1000, { done: () => heard.push('scale') });
  frames.loop(10, node, () => heard.push('timer'));
  stage.on('news', () => heard.push('news'), node);
  Object.assign(node.add(new Skeleton()), { source: 'resources/spine/cook.skel', animation: 'Idle' });
  const animator = node.add(new Animator());
  animator.motions = {
    Turn: {
      loop: true,
      tracks: {
        '': {
          angle: [
            [0, 0],
            [100, 360],
          ],
        },
      },
    },
  };
  animator.play('Turn');
  await time.advance(0);
  expect(frames.count).toBe(5);
  parent.destroy();
  node.destroy();
  parent.destroy();
  await time.advance(2000);
  stage.raise('news');
  expect([heard, frames.count, time.waiting]).toEqual([[], 0, 0]);
});

test('a script runs only while its node is on the stage', async () => {
  const told: string[] = [];
  class Teller extends Script {
    override awake = () => void told.push('awake');
    override enable = () => void told.push('enable');
    override start = () => void told.push('start');
    override update() {
      if (told.at(-1) !== 'update') told.push('update');
    }
    override disable = () => void told.push('disable');
    override destroy = () => void told.push('destroy');
  }
  const parent = new Node();
  const node = parent.add(new Node());
  node.attach(new Teller());
  await time.advance(100);
  expect(told).toEqual([]);
  stage.root.add(parent);
  await time.advance(100);
  parent.remove();
  await time.advance(100);
  stage.root.add(parent);
  await time.advance(100);
  parent.destroy();
  await time.advance(100);
  expect(told.join(' ')).toBe('awake enable start update disable enable update disable destroy');
});

test('a row follows the size and the visibility of its children', () => {
  const row = new HBox();
  row.space = 10;
  row.align = 'middle';
  const label = row.add(new Label());
  const icon = box('icon', 50, 100, row);
  label.text = '12';
  const short = label.width;
  expect([icon.x, row.width, row.height]).toEqual([short + 10, short + 60, 100]);
  expect(label.y).toBe(50 - label.height / 2);
  label.text = '12345';
  expect(label.width).toBeGreaterThan(short);
  expect(icon.x).toBe(label.width + 10);
  label.visible = false;
  expect([icon.x, row.width]).toEqual([0, 50]);
});

test('an animator plays its key frames from the start, and reports the end', async () => {
  const animator = stage.root.add(new Animator());
  const seal = box('Seal', 10, 10, animator);
  const ends: string[] = [];
  animator.on('end', (name: string) => ends.push(name));
  animator.motions = {
    Gain: {
      tracks: {
        Seal: {
          'scale.x': [
            [100, 0],
            [300, 1],
          ],
          alpha: [
            [0, 0],
            [400, 1],
          ],
        },
      },
    },
  };
  const states = [];
  animator.play('Gain');
  for (const ms of [0, 200, 200]) {
    await time.advance(ms);
    states.push([seal.scale.x, seal.alpha, ends.length]);
  }
  expect(states).toEqual([
    [0, 0, 0],
    [expect.closeTo(0.5), expect.closeTo(0.5), 0],
    [1, 1, 1],
  ]);
  animator.play('Gain', 4);
  expect(seal.alpha).toBe(0);
  await time.advance(50);
  expect([seal.alpha, ends.length]).toEqual([expect.closeTo(0.5), 1]);
  await time.advance(50);
  expect([seal.alpha, ends.length]).toEqual([1, 2]);
});
