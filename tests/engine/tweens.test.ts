import { beforeEach, expect, test } from 'vitest';
import { clock, ease, Node, stage, tweens } from '../../src/engine/index.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

let time: TestTime;

beforeEach(() => {
  time = newStage();
});

test('numbers, colours and scales go to their new values, after the delay', async () => {
  const node = Object.assign(new Node(), { color: '#ff0000' });
  tweens.to(node, { x: 100, color: '#0000ff', scale: { x: 3 } }, 200, { delay: 100 });
  const states = [];
  for (const ms of [100, 100, 100]) {
    await time.advance(ms);
    states.push([Math.round(node.x), node.color, node.scale.x]);
  }
  expect(states).toEqual([
    [0, '#ff0000', 1],
    [50, '#800080', expect.closeTo(2)],
    [100, '#0000ff', 3],
  ]);
});

test('a chain of tweens runs step by step, and reports its end once', async () => {
  const node = new Node();
  const ends: number[] = [];
  const start = clock.now;
  tweens.chain(
    node,
    [
      [{ angle: -10 }, 20],
      [{ angle: 10 }, 40, { ease: ease.Sinusoidal.Out }],
      [{ angle: 0 }, 20],
    ],
    () => ends.push(clock.now - start),
  );
  await time.advance(60);
  expect(node.angle).toBeCloseTo(10);
  await time.advance(1000);
  expect(node.angle).toBe(0);
  expect(ends).toEqual([expect.closeTo(80, 0)]);
});

test('an endless tween swings to and fro', async () => {
  const node = new Node();
  tweens.to(node, { x: 100 }, 1000, { repeat: Number.POSITIVE_INFINITY, yoyo: true });
  const places = [];
  for (let i = 0; i < 4; i++) {
    await time.advance(750);
    places.push(Math.round(node.x));
  }
  expect(places).toEqual([75, 50, 25, 100]);
});

test('stopping a tween leaves the node where it is, and finishing it moves the node to the end', async () => {
  const ends: string[] = [];
  const [stopped, finished] = [new Node(), new Node()];
  for (const [name, node] of Object.entries({ stopped, finished }))
    tweens.chain(
      node,
      [
        [{ x: 100 }, 100],
        [{ x: 50, y: 20 }, 100],
      ],
      () => ends.push(name),
    );
  await time.advance(50);
  tweens.stop(stopped);
  tweens.finish(finished);
  await time.advance(1000);
  expect([stopped.x, stopped.y, finished.x, finished.y]).toEqual([expect.closeTo(50), 0, 50, 20]);
  expect(ends).toEqual(['finished']);
});

test('a shaken node returns to its place, even if it is stopped halfway', async () => {
  const node = stage.root.add(new Node());
  node.layout = { right: 20 };
  const place = node.x;
  tweens.shake(node, 5, 500);
  await time.advance(40);
  expect(Math.abs(node.x - place)).toBeGreaterThan(1);
  tweens.stop(node);
  expect(node.x).toBe(place);
  tweens.shake(node, 5, 500);
  await time.advance(1000);
  expect(node.x).toBe(place);
  expect(node.layout.right).toBe(20);
});
