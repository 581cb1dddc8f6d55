import { ExtensionType, extensions, type GlTexture, type ImageSource } from 'pixi.js';

/** Rows of a picture that are uploaded at once. Chromium takes ten times as long for a whole one; others don't. */
const ROWS = /Chrome\//.test(navigator.userAgent) ? 32 : Number.POSITIVE_INFINITY;

// Replaces the renderer's own upload of pictures.
extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'image' },
  upload(
    { pixelWidth: width, pixelHeight: height, resource }: ImageSource,
    texture: GlTexture,
    gl: WebGL2RenderingContext,
  ) {
    const { target, format, type } = texture;
    if (texture.width !== width || texture.height !== height)
      gl.texImage2D(target, 0, texture.internalFormat, width, height, 0, format, type, null);
    Object.assign(texture, { width, height });
    for (let y = 0; y < height; y += ROWS) {
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, y);
      gl.texSubImage2D(target, 0, 0, y, width, Math.min(ROWS, height - y), format, type, resource as ImageBitmap);
    }
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
  },
});
