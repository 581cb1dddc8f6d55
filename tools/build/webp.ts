import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import encode, { init } from '@jsquash/webp/encode.js';

/** Pixels in rows from the top, four bytes each: red, green, blue, alpha. */
export interface Pixels {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array;
}

const encoder = createRequire(import.meta.url).resolve('@jsquash/webp/codec/enc/webp_enc_simd.wasm');
let ready: Promise<unknown> | undefined;

/** A lossless WebP file. */
export async function exactWebp({ width, height, data }: Pixels): Promise<Uint8Array> {
  ready ??= WebAssembly.compile(readFileSync(encoder)).then((module) => init(module));
  await ready;
  const picture = { width, height, data: new Uint8ClampedArray(data), colorSpace: 'srgb' } as const;
  return new Uint8Array(await encode(picture as ImageData, { lossless: 1 }));
}

/** A WebP file of at most 256 colours: a third of the size, and for flat drawings it looks the same. */
export function webp({ width, height, data }: Pixels): Promise<Uint8Array> {
  // Maps find small numbers sooner, and half of these are negative.
  const pixels = new Int32Array(data.buffer, data.byteOffset, width * height);
  const kept = reduce(pixels);
  const reduced = new Int32Array(pixels.length);
  // Drawings have large areas of one colour, so the last colour is compared first.
  let last = pixels[0] as number;
  let color = kept.get(last) as number;
  for (let i = 0; i < pixels.length; i++) {
    const pixel = pixels[i] as number;
    if (pixel !== last) {
      last = pixel;
      color = kept.get(pixel) as number;
    }
    reduced[i] = color;
  }
  return exactWebp({ width, height, data: new Uint8Array(reduced.buffer) });
}

/** The number of most frequent colours that never change. */
const areas = 128;
const most = 256;

/** Maps each rare colour, mostly from soft edges, to the nearest one that stays. */
function reduce(pixels: Int32Array): Map<number, number> {
  const counts = new Map<number, number>();
  for (let from = 0, to = 0; from < pixels.length; from = to) {
    const pixel = pixels[from] as number;
    while (pixels[to] === pixel) to++;
    counts.set(pixel, (counts.get(pixel) ?? 0) + to - from);
  }
  const colors = [...counts].sort((a, b) => b[1] - a[1] || (a[0] >>> 0) - (b[0] >>> 0)).map(([pixel]) => pixel);
  const seen = seenOf(colors);
  let palette = colors.map((_, place) => place);
  for (let near = 8; palette.length > most; near *= 1.5) {
    palette = [];
    for (let place = 0; place < colors.length && palette.length <= most; place++)
      if (palette.length < areas || nearest(seen, palette, place, near).distance > near) palette.push(place);
  }
  return new Map(colors.map((pixel, place) => [pixel, colors[nearest(seen, palette, place).place] as number]));
}

/** The visible part of each colour, in four channels. Some colours are partly transparent. */
function seenOf(colors: readonly number[]): Float64Array {
  const seen = new Float64Array(4 * colors.length);
  for (const [place, pixel] of colors.entries()) {
    const alpha = pixel >>> 24;
    for (let channel = 0; channel < 3; channel++)
      seen[4 * place + channel] = (((pixel >>> (8 * channel)) & 255) * alpha) / 255;
    seen[4 * place + 3] = alpha;
  }
  return seen;
}

/** The most similar colour of a palette. One that is similar enough ends the search. */
function nearest(seen: Float64Array, palette: readonly number[], place: number, enough = 0) {
  const [red, green, blue, alpha] = seen.subarray(4 * place, 4 * place + 4) as unknown as [
    number,
    number,
    number,
    number,
  ];
  let best = palette[0] as number;
  let distance = Number.POSITIVE_INFINITY;
  for (let i = 0; i < palette.length && distance > enough; i++) {
    const at = 4 * (palette[i] as number);
    const away =
      ((seen[at] as number) - red) ** 2 +
      ((seen[at + 1] as number) - green) ** 2 +
      ((seen[at + 2] as number) - blue) ** 2 +
      ((seen[at + 3] as number) - alpha) ** 2;
    if (away >= distance) continue;
    distance = away;
    best = palette[i] as number;
  }
  return { place: best, distance };
}
