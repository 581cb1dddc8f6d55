import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { TextureAtlas, type TextureAtlasRegion } from '@esotericsoftware/spine-pixi-v8';
import decode, { init } from '@jsquash/webp/decode.js';
import { ImageData } from '@napi-rs/canvas';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { box, type Picture, picture } from '../../content/art/draw.ts';
import { writeAtlas } from '../../tools/build/atlas.ts';

const folder = mkdtempSync(join(tmpdir(), 'atlas-'));
beforeAll(async () => {
  Object.assign(globalThis, { ImageData });
  await init(await WebAssembly.compile(readFileSync('node_modules/@jsquash/webp/codec/dec/webp_dec.wasm')));
});
afterAll(() => rmSync(folder, { recursive: true }));

/** A colour for each number, all well apart, some half clear. */
const fill = (i: number) => [(i * 53) % 256, (i * 101) % 256, (i * 197) % 256, i % 5 ? 255 : 128] as const;

test('every picture of an atlas keeps its address and its pixels, on whichever page it is', async () => {
  const pictures = new Map<string, Picture>();
  for (let i = 0; i < 90; i++) {
    const [width, height] = [40 + ((i * 37) % 360), 30 + ((i * 61) % 400)];
    const [red, green, blue, alpha] = fill(i);
    const shape = box(0, 0, width, height, 0, `rgb(${red},${green},${blue})`, { 'fill-opacity': alpha / 255 });
    pictures.set(`resources/image/test/${i}.png`, picture(width, height, shape));
  }
  await writeAtlas(join(folder, 'test.atlas'), pictures);

  const atlas = new TextureAtlas(readFileSync(join(folder, 'test.atlas'), 'utf8'));
  expect(atlas.pages.length).toBeGreaterThan(1);
  expect(atlas.regions.map((region) => region.name).sort()).toEqual([...pictures.keys()].sort());
  for (const page of atlas.pages) {
    // A canvas would round what is half clear.
    const image = await decode(Uint8Array.from(readFileSync(join(folder, page.name))).buffer);
    expect([image.width, image.height]).toEqual([page.width, page.height]);
    const pixel = (x: number, y: number) => [...image.data.subarray(4 * (y * image.width + x)).subarray(0, 4)];
    for (const region of atlas.regions.filter((one) => one.page === page)) {
      const { name, x, y, width, height } = region as TextureAtlasRegion;
      const drawn = pictures.get(name) as Picture;
      expect([width, height], name).toEqual([drawn.width, drawn.height]);
      const color = fill(Number(/(\d+)\.png/.exec(name)?.[1]));
      for (const corner of [pixel(x, y), pixel(x + width - 1, y + height - 1)]) {
        corner.forEach((channel, i) => {
          expect(Math.abs(channel - (color[i] ?? 0)), name).toBeLessThan(3);
        });
      }
      expect(pixel(x - 1, y)[3], `left of ${name}`).toBe(0);
      expect(pixel(x + width, y)[3], `right of ${name}`).toBe(0);
    }
  }
});
