import { GlLimitsSystem, generateTextureBatchBitGl, RenderGroupSystem } from 'pixi.js';
import { expect, test } from 'vitest';

/** `browser/screen.ts` changes these. Without them it would draw as before, only slower and rougher. */
test('PixiJS still has the inner parts that the screen changes', () => {
  expect(Object.getOwnPropertyNames(RenderGroupSystem.prototype)).toContain('_updateRenderGroups');
  expect(GlLimitsSystem.toString()).toContain('maxBatchableTextures');
  expect(generateTextureBatchBitGl(1).fragment?.main).toContain('vUV)');
});
