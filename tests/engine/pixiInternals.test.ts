import { generateTextureBatchBitGl, RenderGroupSystem } from 'pixi.js';
import { expect, test } from 'vitest';
import { shiftCopies } from '../../src/engine/pixiInternals.ts';

test('PixiJS still has the internals that the screen changes', () => {
  expect(Object.getOwnPropertyNames(RenderGroupSystem.prototype)).toContain('_updateRenderGroups');
  shiftCopies(1, -0.5);
  expect(generateTextureBatchBitGl(1).fragment?.main).toContain('vUV, -0.5)');
});
