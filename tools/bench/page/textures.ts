import type { Page } from 'playwright-core';

declare global {
  interface Window {
    /** Bytes of graphics memory by texture. */
    textures: Map<{ copies?: number }, number>;
  }
}

/** In the page, before its own scripts: notes how much memory of the graphics card each texture takes. */
export const noteTextures = `{
  window.textures = new Map();
  const card = WebGL2RenderingContext.prototype;
  const { texImage2D, generateMipmap, deleteTexture } = card;
  card.texImage2D = function (...args) {
    const [width, height] = args.length > 6 ? args.slice(3, 5) : [args[5].width, args[5].height];
    textures.set(this.getParameter(this.TEXTURE_BINDING_2D), 4 * width * height);
    return texImage2D.apply(this, args);
  };
  // The mipmaps of a picture take another third of its memory.
  card.generateMipmap = function (target) {
    this.getParameter(this.TEXTURE_BINDING_2D).copies = 1 / 3;
    return generateMipmap.call(this, target);
  };
  card.deleteTexture = function (texture) {
    textures.delete(texture);
    return deleteTexture.call(this, texture);
  };
}`;

/** The megabytes of all textures. */
export const megabytes = (page: Page): Promise<number> =>
  page.evaluate(
    () => [...window.textures].reduce((sum, [{ copies = 0 }, one]) => sum + one * (1 + copies), 0) / 2 ** 20,
  );
