import { deflateSync } from 'node:zlib';

/** Pixels in rows from the top, four bytes each: red, green, blue, alpha. */
export interface Pixels {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array;
}

/** A PNG file of at most 256 colours: a third of the size of one in full colour, and alike to the eye in flat drawings. */
export function png({ width, height, data }: Pixels): Buffer {
  const pixels = new Uint32Array(data.buffer, data.byteOffset, width * height);
  const { palette, index } = reduce(pixels);
  const rows = Buffer.alloc((width + 1) * height);
  // Drawings have large areas of one colour.
  let color = pixels[0] as number;
  let at = index.get(color) as number;
  for (let y = 0, i = 0; y < height; y++) {
    for (let x = 1; x <= width; x++, i++) {
      if (pixels[i] !== color) {
        color = pixels[i] as number;
        at = index.get(color) as number;
      }
      rows[y * (width + 1) + x] = at;
    }
  }
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(height, 4);
  head.set([8, 3], 8);
  const channels = palette.map(split);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', head),
    chunk('PLTE', Buffer.from(channels.flatMap((c) => c.slice(0, 3)))),
    chunk('tRNS', Buffer.from(channels.map((c) => c[3]))),
    chunk('IDAT', deflateSync(rows, { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

type Channels = [red: number, green: number, blue: number, alpha: number];

const split = (pixel: number): Channels => [pixel & 255, (pixel >>> 8) & 255, (pixel >>> 16) & 255, pixel >>> 24];

/** The most frequent colours, those of the large areas, stay as they are in any case. */
const areas = 128;

/** Keeps what it can and gives each rare colour, mostly of soft edges, to the nearest that is kept. */
function reduce(pixels: Uint32Array): { palette: number[]; index: Map<number, number> } {
  const counts = new Map<number, number>();
  for (let from = 0, to = 0; from < pixels.length; from = to) {
    const pixel = pixels[from] as number;
    while (pixels[to] === pixel) to++;
    counts.set(pixel, (counts.get(pixel) ?? 0) + to - from);
  }
  const colors = [...counts].sort((a, b) => b[1] - a[1] || a[0] - b[0]).map(([pixel]) => pixel);
  const seen = new Map(colors.map((pixel) => [pixel, premultiplied(pixel)]));
  const away = (a: number, b: number) => distance(seen.get(a) as Channels, seen.get(b) as Channels);
  let palette = colors;
  for (let near = 8; palette.length > 256; near *= 1.5) {
    palette = [];
    for (const pixel of colors) {
      if (palette.length < areas || palette.every((kept) => away(kept, pixel) > near)) palette.push(pixel);
      if (palette.length > 256) break;
    }
  }
  const nearest = (pixel: number) => {
    let best = 0;
    for (let i = 1; i < palette.length; i++) {
      if (away(palette[i] as number, pixel) < away(palette[best] as number, pixel)) best = i;
    }
    return best;
  };
  return { palette, index: new Map(colors.map((pixel) => [pixel, nearest(pixel)])) };
}

/** What the eye gets of a colour that is partly clear. */
function premultiplied(pixel: number): Channels {
  const [red, green, blue, alpha] = split(pixel);
  return [(red * alpha) / 255, (green * alpha) / 255, (blue * alpha) / 255, alpha];
}

const distance = (a: Channels, b: Channels) =>
  (a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2 + (a[2] - b[2]) ** 2 + (a[3] - b[3]) ** 2;

function chunk(name: string, content: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name, 'latin1'), content]);
  const size = Buffer.alloc(4);
  const sum = Buffer.alloc(4);
  size.writeUInt32BE(content.length);
  sum.writeUInt32BE(checksum(body));
  return Buffer.concat([size, body, sum]);
}

const steps = Uint32Array.from({ length: 256 }, (_, n) => {
  for (let bit = 0; bit < 8; bit++) n = n & 1 ? 0xedb88320 ^ (n >>> 1) : n >>> 1;
  return n;
});

function checksum(bytes: Buffer): number {
  let sum = 0xffffffff;
  for (const byte of bytes) sum = (steps[(sum ^ byte) & 255] as number) ^ (sum >>> 8);
  return (sum ^ 0xffffffff) >>> 0;
}
