import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { device, loader, make } from '../../src/engine/index.ts';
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

test.each(Object.entries(looks))('without a browser nodes look the same: %s', async (_, [node, colors]) => {
  await loadDisc();
  const picture = await loadImage(await pictureOf(make(node), { width: 200, height: 200 }));
  const context = createCanvas(200, 200).getContext('2d');
  context.drawImage(picture, 0, 0);
  expect(written(places.map((at) => context.getImageData(at, at, 1, 1).data))).toBe(colors);
});
