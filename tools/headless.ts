import { createCanvas, GlobalFonts, Image } from '@napi-rs/canvas';

/** Lets the stage measure texts and keep its nodes in Node, where there is no screen. PixiJS asks for a browser as it loads. */
Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node' }, configurable: true });
const { DOMAdapter } = await import('pixi.js');

DOMAdapter.set({
  ...DOMAdapter.get(),
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as never,
  createImage: () => new Image() as never,
  getCanvasRenderingContext2D: () => createCanvas(1, 1).getContext('2d').constructor as never,
  getNavigator: () => ({ userAgent: 'node', gpu: null }),
  getBaseUrl: () => '',
  getFontFaceSet: () => null,
});

export { GlobalFonts };
