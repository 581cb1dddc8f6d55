import { ExtensionType, extensions, GlProgram, type GlTexture, type ImageSource, type TextureSource } from 'pixi.js';
import { type Part, type PictureSheet, sheets } from '../pictures.ts';
import { isChromium } from './chromium.ts';

/** Rows of a picture that are uploaded at once. Chromium takes ten times as long for a whole one; others don't. */
const ROWS = isChromium ? 32 : Number.POSITIVE_INFINITY;

/** Gives the graphics card a picture, at a place of the texture that is bound. */
function put(
  gl: WebGL2RenderingContext,
  { target, format, type }: GlTexture,
  picture: ImageBitmap,
  { x, y } = { x: 0, y: 0 },
): void {
  const { width, height } = picture;
  for (let row = 0; row < height; row += ROWS) {
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, row);
    gl.texSubImage2D(target, 0, x, y + row, width, Math.min(ROWS, height - row), format, type, picture);
  }
  gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
}

/** Makes a texture as large as its source. */
function allocate(
  gl: WebGL2RenderingContext,
  texture: GlTexture,
  { pixelWidth: width, pixelHeight: height }: TextureSource,
) {
  if (texture.width === width && texture.height === height) return;
  const { target, internalFormat, format, type } = texture;
  gl.texImage2D(target, 0, internalFormat, width, height, 0, format, type, null);
  Object.assign(texture, { width, height });
}

// Replaces the renderer's own upload of pictures.
extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'image' },
  upload(source: ImageSource, texture: GlTexture, gl: WebGL2RenderingContext) {
    allocate(gl, texture, source);
    put(gl, texture, source.resource as ImageBitmap);
  },
});

/** The parts of its sheet that a texture has. */
const held = new WeakMap<GlTexture, WeakSet<Part>>();

extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'pictures' },
  upload(sheet: PictureSheet, texture: GlTexture, gl: WebGL2RenderingContext) {
    allocate(gl, texture, sheet);
    const { target, format, type } = texture;
    const clear = (x: number, y: number, width: number, height: number) =>
      gl.texSubImage2D(target, 0, x, y, width, height, format, type, new Uint8Array(4 * width * height));
    const parts = held.get(texture) ?? new WeakSet();
    held.set(texture, parts);
    for (const part of sheet.parts.values()) {
      if (parts.has(part)) continue;
      parts.add(part);
      const { place, picture } = part;
      put(gl, texture, picture, place);
      // A larger picture may have been here.
      clear(place.x + picture.width, place.y, place.width - picture.width, place.height);
      clear(place.x, place.y + picture.height, picture.width, place.height - picture.height);
    }
  },
});
sheets.isOn = true;
// Phones would otherwise find a place on a large texture only to a pixel, which shows when the map is near.
GlProgram.defaultOptions.preferredFragmentPrecision = 'highp';
