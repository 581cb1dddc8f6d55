import { basename } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import type { Picture } from '../../content/art/draw.ts';
import { inFile, write } from './files.ts';
import { type Pixels, webp } from './webp.ts';

/** The largest side of a page. A phone gives its graphics card whole pages, also where only one picture shows. */
const largest = 1280;

/** Transparent pixels around each picture, so that its neighbours never show when it is scaled. */
const gap = 2;

interface Packed {
  readonly name: string;
  readonly picture: Picture;
  readonly x: number;
  readonly y: number;
}

/** The address of a picture that is a file of its own. */
export const fileOf = (address: string): string => address.replace(/png$/, 'webp');

/** Writes an atlas or one large picture. Returns its files. */
export async function paint(file: string, pictures: ReadonlyMap<string, Picture>): Promise<string[]> {
  if (file.endsWith('.atlas')) return writeAtlas(file, pictures);
  for (const picture of pictures.values()) write(fileOf(file), await webp(draw(file, picture)));
  return [fileOf(file)];
}

/**
 * Packs pictures into one atlas: a text that names each region, and its pages as WebP files beside it. Skeletons and
 * interface pictures use the same format. Returns its files.
 */
export async function writeAtlas(file: string, pictures: ReadonlyMap<string, Picture>): Promise<string[]> {
  const pages = pack(pictures).map(async (places, number) => {
    const page = file.replace(/\.atlas$/, `${number ? `_${number + 1}` : ''}.webp`);
    const width = Math.max(...places.map((p) => p.x + p.picture.width)) + gap;
    const height = Math.max(...places.map((p) => p.y + p.picture.height)) + gap;
    const sheet: Pixels = { width, height, data: new Uint8Array(width * height * 4) };
    for (const { name, picture, x, y } of places) paste(sheet, draw(name, picture), x, y);
    write(page, await webp(sheet));
    const regions = places.map(
      ({ name, x, y, picture }) => `${name}\nbounds:${x},${y},${picture.width},${picture.height}`,
    );
    return { page, text: [basename(page), `size:${width},${height}`, 'filter:Linear,Linear', ...regions].join('\n') };
  });
  const written = await Promise.all(pages);
  write(file, `${written.map(({ text }) => text).join('\n\n')}\n`);
  return [file, ...written.map(({ page }) => page)];
}

/** The pixels of a drawing. Errors name the picture. */
function draw(name: string, { width, height, shapes }: Picture): Pixels {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${shapes}</svg>`;
  const drawn = inFile(name, () => new Resvg(svg, { font: { loadSystemFonts: false } }).render());
  const data = new Uint8Array(drawn.pixels);
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3] as number;
    if (alpha && alpha < 255) for (let j = i; j < i + 3; j++) data[j] = Math.round(((data[j] as number) * 255) / alpha);
  }
  return { width, height, data };
}

/** Arranges the pictures in rows, high ones first, on as few pages as possible. */
function pack(pictures: ReadonlyMap<string, Picture>): Packed[][] {
  const sorted = [...pictures].sort(([a, p], [b, q]) => q.height - p.height || q.width - p.width || (a < b ? -1 : 1));
  const area = sorted.reduce((sum, [, p]) => sum + (p.width + gap) * (p.height + gap), 0);
  const widest = Math.max(...sorted.map(([, p]) => p.width)) + 2 * gap;
  const width = Math.min(largest, Math.max(widest, Math.ceil(Math.sqrt(area * 1.05))));
  const pages: Packed[][] = [[]];
  let x = gap;
  let y = gap;
  let row = 0;
  for (const [name, picture] of sorted) {
    if (x + picture.width + gap > width) {
      x = gap;
      y += row + gap;
      row = 0;
    }
    if (y + picture.height + gap > largest) {
      pages.push([]);
      x = gap;
      y = gap;
      row = 0;
    }
    pages.at(-1)?.push({ name, picture, x, y });
    x += picture.width + gap;
    row = Math.max(row, picture.height);
  }
  return pages;
}

function paste(sheet: Pixels, { width, height, data }: Pixels, left: number, top: number): void {
  for (let y = 0; y < height; y++) {
    sheet.data.set(data.subarray(y * width * 4, (y + 1) * width * 4), ((top + y) * sheet.width + left) * 4);
  }
}
