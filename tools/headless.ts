import { readFileSync } from 'node:fs';
import './navigator.ts';
import { createCanvas, GlobalFonts, Image } from '@napi-rs/canvas';
import { DOMAdapter } from 'pixi.js';
import { device } from '../src/engine/device.ts';

// Lets the stage measure texts and keep its nodes in Node, without a screen.
DOMAdapter.set({
  ...DOMAdapter.get(),
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as never,
  createImage: () => new Image() as never,
  getCanvasRenderingContext2D: () => createCanvas(1, 1).getContext('2d').constructor as never,
  getNavigator: () => ({ userAgent: 'node', gpu: null }),
  getBaseUrl: () => '',
  getFontFaceSet: () => null,
});

GlobalFonts.registerFromPath('content/font/NotoSansCJKsc-subset.otf', 'game');
GlobalFonts.registerFromPath('content/font/NotoSansCJKsc-bold.otf', 'game bold');

/** Resources without a browser. */
export const disk = {
  /** Reads at once, so that loading takes no time on any clock. */
  async read(url: string): Promise<Uint8Array | undefined> {
    try {
      return new Uint8Array(readFileSync(url));
    } catch {
      return undefined;
    }
  },
  /** Pictures aren't drawn here. Only their size is read, from PNG or lossless WebP files. */
  async decode(picture: Uint8Array): Promise<{ width: number; height: number }> {
    const head = new DataView(picture.buffer, picture.byteOffset);
    if (head.getUint32(0) === 0x89504e47) return { width: head.getUint32(16), height: head.getUint32(20) };
    if (head.getUint32(12) !== 0x5650384c) throw new Error('This is neither');
    const size = head.getUint32(21, true);
    return { width: (size & 0x3fff) + 1, height: ((size >>> 14) & 0x3fff) + 1 };
  },
};
Object.assign(device, disk);

export { GlobalFonts };
