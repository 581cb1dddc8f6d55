import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { device, loader, make, type Skeleton, stage } from '../../src/engine/index.ts';
import { widthOf } from '../../src/engine/typeset.ts';
import { pictureOf } from '../../tools/panel/picture.ts';
import { looks, places, written } from '../harness/looks.ts';

async function loadDisc(): Promise<void> {
  const canvas = createCanvas(100, 100);
  const context = canvas.getContext('2d');
  context.arc(50, 50, 30, 0, 7);
  context.fill();
  device.read = async () => canvas.toBuffer('image/png');
  await loader.load(['disc'], 'image');
}

test('a text in a picture is as wide as the client has measured it', async () => {
  const words = { type: 'Label', text: 'WWWWWWWW', fontSize: 60, bold: true, color: '#000000' } as const;
  const [width, height] = [600, 100];
  const picture = await loadImage(await pictureOf(make(words), { width, height }));
  const context = createCanvas(width, height).getContext('2d');
  context.drawImage(picture, 0, 0);
  const isEmpty = (x: number) => context.getImageData(x, 0, 1, height).data.every((part, i) => i % 4 || part > 99);
  let end = width - 1;
  while (end && isEmpty(end)) end--;
  expect(Math.abs(end - widthOf(words.text, words.fontSize, true))).toBeLessThan(4);
});

test('a figure is drawn from head to foot', async () => {
  const source = 'resources/spine/girl.skel';
  await loader.load([source], 'skeleton');
  const girl = make({ type: 'Skeleton', source, x: 200, y: 350 }) as Skeleton;
  girl.play('Idle', true);
  stage.root.add(girl);
  const picture = await loadImage(await pictureOf(stage.root, { width: 400, height: 400 }));
  const context = createCanvas(400, 400).getContext('2d');
  context.drawImage(picture, 0, 0);
  const colorAt = (y: number) => String(context.getImageData(200, y, 1, 1).data);
  const [face, apron, shadow, ground] = [130, 220, 365, 395].map(colorAt);
  expect(new Set([face, apron, shadow, ground]).size).toBe(4);
});

test('a single node is drawn at its place on the screen', async () => {
  await loadDisc();
  const disc = make({ type: 'Image', skin: 'disc', x: 60, width: 100, height: 100 });
  make({ type: 'Node', x: 40 }).add(disc);
  const picture = await loadImage(await pictureOf(disc, { width: 200, height: 200 }));
  const context = createCanvas(200, 200).getContext('2d');
  context.drawImage(picture, 0, 0);
  const isDark = (x: number) => (context.getImageData(x, 50, 1, 1).data[0] ?? 0) < 9;
  expect([50, 150].map(isDark)).toEqual([false, true]);
});

test.each(Object.entries(looks))('without a browser nodes look the same: %s', async (_, [node, colors]) => {
  await loadDisc();
  const picture = await loadImage(await pictureOf(make(node), { width: 200, height: 200 }));
  const context = createCanvas(200, 200).getContext('2d');
  context.drawImage(picture, 0, 0);
  expect(written(places.map((at) => context.getImageData(at, at, 1, 1).data))).toBe(colors);
});
