import type { Texture } from 'pixi.js';
import { beforeEach, expect, test } from 'vitest';
import { device, Image, type Kind, loader, stage } from '../../src/engine/index.ts';
import { webp } from '../../tools/build/webp.ts';
import { expectConsole } from '../harness/console.ts';
import { TestDevices } from '../harness/devices.ts';
import { newStage } from '../harness/stage.ts';

const picture = (width: number, height: number) => webp({ width, height, data: new Uint8Array(width * height * 4) });
const atlas = `ui.webp
size:64,32
filter:Linear,Linear
image/a.png
bounds:2,2,20,10
image/b.png
bounds:24,2,8,8
`;
const files: Record<string, Uint8Array | string> = {
  'one.json': '{"id": 1}',
  'broken.json': '{',
  'large.webp': await picture(300, 200),
  'image/ui.atlas': atlas,
  'image/ui.webp': await picture(64, 32),
  'list.json': '{"image/a.png": {"atlas": "image/ui.atlas"}, "large.png": {}}',
};
let read: string[];

beforeEach(() => {
  loader.reset();
  new TestDevices();
  read = [];
  device.read = async (url) => {
    read.push(url);
    const file = files[url];
    return typeof file === 'string' ? new TextEncoder().encode(file) : file;
  };
});

const load = (kind: Kind, ...urls: string[]) => loader.load(urls, kind);
const sizeOf = (url: string) => {
  const { width, height } = loader.get<Texture>(url) ?? {};
  return [width, height];
};

test('a resource is read once, until it is released', async () => {
  await Promise.all([load('json', 'one.json'), load('json', 'one.json')]);
  await load('json', 'one.json');
  expect(loader.get('one.json')).toEqual({ id: 1 });
  expect(read).toEqual(['one.json']);
  loader.release('one.json');
  expect(loader.get('one.json')).toBeUndefined();
  await load('json', 'one.json');
  expect(read).toHaveLength(2);
});

test('missing and damaged files are left out, and the others are loaded', async () => {
  expectConsole('broken.json is damaged');
  await load('json', 'none.json', 'broken.json', 'one.json');
  expect(['none.json', 'broken.json', 'one.json'].map((url) => loader.get(url))).toEqual([
    undefined,
    undefined,
    { id: 1 },
  ]);
});

test('loading fails when there is no network', async () => {
  device.read = () => Promise.reject(new Error('offline'));
  await expect(load('json', 'one.json')).rejects.toThrow('offline');
});

test('a picture whose atlas page was lost with the connection appears a little later', async () => {
  const time = newStage();
  await loader.usePictures('list.json');
  const online = device.read;
  device.read = async (url) => (url.endsWith('.webp') ? Promise.reject(new Error('offline')) : online(url));
  const node = stage.root.add(new Image());
  node.skin = 'image/a.png';
  await time.advance(4000);
  device.read = online;
  expect(node.width).toBe(0);
  await time.advance(2000);
  await new Promise((resolve) => setTimeout(resolve));
  expect(node.width).toBe(20);
});

test('a file that is loaded ahead is there only once it is complete, and a failed one is loaded again', async () => {
  await loader.usePictures('list.json');
  const online = device.read;
  device.read = async (url) => (url === 'one.json' ? Promise.reject(new Error('offline')) : online(url));
  loader.prepare('image/a.png', 'image');
  loader.prepare('one.json', 'json');
  await new Promise((resolve) => setTimeout(resolve));
  expect([loader.get('image/a.png'), read]).toEqual([undefined, ['list.json', 'image/ui.atlas', 'image/ui.webp']]);
  device.read = online;
  await Promise.all([load('image', 'image/a.png'), load('json', 'one.json')]);
  expect([sizeOf('image/a.png'), loader.get('one.json')]).toEqual([[20, 10], { id: 1 }]);
  expect(read.slice(3)).toEqual(['one.json']);
});

test('the pictures of an atlas are loaded and released with it, under their own addresses', async () => {
  await load('atlas', 'image/ui.atlas');
  expect([sizeOf('image/a.png'), sizeOf('image/b.png')]).toEqual([
    [20, 10],
    [8, 8],
  ]);
  loader.release('image/a.png');
  expect(sizeOf('image/a.png')).toEqual([20, 10]);
  loader.release('image/ui.atlas');
  expect(loader.get('image/a.png')).toBeUndefined();
});

test('loading a picture loads its atlas', async () => {
  await loader.usePictures('list.json');
  await load('image', 'image/a.png', 'large.png');
  expect([sizeOf('image/a.png'), sizeOf('large.png')]).toEqual([
    [20, 10],
    [300, 200],
  ]);
});

test('a video is played from its address, so nothing is read', async () => {
  await load('video', 'film.mp4');
  expect([loader.get('film.mp4'), read]).toEqual(['film.mp4', []]);
});

test('files that are bundled in another one are taken from there, and the others are loaded by themselves', async () => {
  files['tables/all.json'] = '{"tables/a.json": {"id": 1}}';
  files['tables/b.json'] = '{"id": 2}';
  loader.bring('tables/all.json');
  expect(loader.get('tables/a.json')).toBeUndefined();
  await load('json', 'tables/a.json', 'tables/b.json');
  expect([loader.get('tables/a.json'), loader.get('tables/b.json')]).toEqual([{ id: 1 }, { id: 2 }]);
  expect(read).toEqual(['tables/all.json', 'tables/b.json']);
});

test('a file that is already loading does not wait for a bundle that is requested later', async () => {
  files['tables/a.json'] = '{"id": 3}';
  const { read } = device;
  device.read = (url) => (url === 'tables/all.json' ? new Promise(() => {}) : read(url));
  const coming = load('json', 'tables/a.json');
  loader.bring('tables/all.json');
  await coming;
  expect(loader.get('tables/a.json')).toEqual({ id: 3 });
});
