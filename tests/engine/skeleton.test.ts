import { type RenderGroup, updateRenderGroupTransforms } from 'pixi.js';
import { beforeEach, expect, test } from 'vitest';
import { picture } from '../../content/art/draw.ts';
import type { Skeleton as Bones } from '../../content/skeletons/skeleton.ts';
import type { FigureView } from '../../src/engine/figure.ts';
import { clock, device, frames, loader, Skeleton, stage } from '../../src/engine/index.ts';
import { skel } from '../../tools/build/skel.ts';
import { webp } from '../../tools/build/webp.ts';
import { expectConsole } from '../harness/console.ts';
import { newStage } from '../harness/stage.ts';
import type { TestTime } from '../harness/time.ts';

/** One square on one bone, which waves for a second or droops for two. */
const flag: Bones = {
  width: 10,
  height: 10,
  bones: [{ name: 'root', x: 0, y: 0 }],
  slots: [{ bone: 'root', part: 'cloth' }],
  parts: { cloth: { picture: picture(10, 10), joint: [5, 5] } },
  animations: {
    Idle: { seconds: 2, moves: { root: { turn: (t) => 30 * t } } },
    Wave: { seconds: 1, moves: { root: { turn: (t) => 90 * t } } },
  },
};
const atlas = 'flag.webp\nsize:10,10\nfilter:Linear,Linear\ncloth\nbounds:0,0,10,10\n';

const page = await webp({ width: 10, height: 10, data: new Uint8Array(400) });

let time: TestTime;
let node: Skeleton;
let ends: number[];

beforeEach(() => {
  time = newStage();
  loader.reset();
  device.read = async (url) => {
    if (url.endsWith('.skel')) return Buffer.from(skel(flag));
    if (url.endsWith('.atlas')) return Buffer.from(atlas);
    return page;
  };
  node = stage.root.add(new Skeleton());
  ends = [];
  const start = clock.now;
  node.on('end', () => ends.push(Math.round((clock.now - start) / 100) / 10));
});

test('a figure shows nothing until it is loaded, and then plays what was requested meanwhile', async () => {
  node.source = 'flag.skel';
  node.play('Wave', false);
  expect(node.children).toHaveLength(0);
  await time.advance(0);
  expect(node.children).toHaveLength(1);
  await time.advance(5000);
  expect(ends).toEqual([1]);
});

test('loading a figure fails, so that it can be tried again, when the network breaks off before its atlas', async () => {
  const online = device.read;
  device.read = async (url) => (url.endsWith('.atlas') ? Promise.reject(new Error('offline')) : online(url));
  await expect(loader.load(['flag.skel'], 'skeleton')).rejects.toThrow('offline');
});

test('a looping animation reports no end, and another one can start when the last one ends', async () => {
  await loader.load(['flag.skel'], 'skeleton');
  node.source = 'flag.skel';
  node.animation = 'Idle';
  await time.advance(10_000);
  expect(ends).toEqual([]);
  node.once('end', () => node.play('Idle'));
  node.play('Wave', false);
  await time.advance(10_000);
  expect([ends, node.animation, node.loop]).toEqual([[11], 'Idle', true]);
});

test('changing the rate of an animation moves its end, and setting the same animation does not restart it', async () => {
  await loader.load(['flag.skel'], 'skeleton');
  node.source = 'flag.skel';
  node.play('Wave', false);
  await time.advance(500);
  node.rate = 0.25;
  node.animation = 'Wave';
  await time.advance(10_000);
  expect(ends).toEqual([2.5]);
});

test('a figure can be replaced, and reports an animation or skin that it lacks', async () => {
  await loader.load(['flag.skel', 'other.skel'], 'skeleton');
  node.source = 'flag.skel';
  const first = node.children[0];
  node.source = 'other.skel';
  expect([node.children.length, first?.destroyed]).toEqual([1, true]);
  expectConsole('other.skel has no animation Fly');
  expectConsole('other.skel has no skin Winter');
  node.animation = 'Fly';
  node.skin = 'Winter';
});

test('a looping figure beyond the edge of the screen pauses until it is in sight', async () => {
  await loader.load(['flag.skel'], 'skeleton');
  node.source = 'flag.skel';
  node.animation = 'Idle';
  stage.root.enableRenderGroup();
  const moves = async (x: number) => {
    node.x = x;
    updateRenderGroupTransforms(stage.root.renderGroup as RenderGroup, true);
    const corners = () => `${(node.children[0] as FigureView).parts[0]?.positions}`;
    const before = corners();
    await time.advance(500);
    frames.tick();
    return corners() !== before;
  };
  expect([await moves(0), await moves(-100), await moves(-5), await moves(800)]).toEqual([true, false, true, false]);
});
