import { ExtensionType, extensions, type GlTexture, Rectangle, Texture, type WebGLRenderer } from 'pixi.js';
import { drawText, type StyledText } from '../drawText.ts';
import { GAP, rowFor, Sheet } from '../sheet.ts';

/** Pixels of a side. Larger texts get a larger sheet. */
const SIZE = 1024;

/** The texts' own sheets, which they are drawn onto one by one. */
class TextSheet extends Sheet {
  override uploadMethodId = 'text';
  /** The place for the text on the canvas. */
  next?: Rectangle;

  constructor(width: number, height: number) {
    // The renderer couldn't fill a freed sheet again, so it is never freed.
    super({ width, height, alphaMode: 'premultiply-alpha-on-upload', autoGarbageCollect: false });
  }
}

// In many browsers a canvas has a language only as a part of the page.
const canvas = Object.assign(document.createElement('canvas'), { hidden: true });
document.body.append(canvas);
// Small texts are drawn faster without the graphics card.
const context = canvas.getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;

extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'text' },
  upload({ width, height, next }: TextSheet, texture: GlTexture, gl: WebGL2RenderingContext) {
    const { target, format, type } = texture;
    if (texture.width !== width) gl.texImage2D(target, 0, texture.internalFormat, width, height, 0, format, type, null);
    texture.width = width;
    if (next) gl.texSubImage2D(target, 0, next.x, next.y, next.width, next.height, format, type, canvas);
  },
});

/** Makes a renderer draw its texts on sheets. */
export function useSheets({ canvasText, texture }: WebGLRenderer): void {
  const sheets: TextSheet[] = [];

  function getTexture(styled: StyledText): Texture {
    const { width, height } = drawText(context, styled);
    for (const sheet of sheets) {
      const place = sheet.take(width, height);
      if (!place) continue;
      // The graphics card needs the sheet before its changes.
      texture.initSource(sheet);
      sheet.next = place;
      sheet.update();
      sheet.next = undefined;
      const { resolution } = styled;
      const orig = new Rectangle(0, 0, width / resolution, height / resolution);
      return new Texture({ source: sheet, frame: new Rectangle(place.x, place.y, width, height), orig });
    }
    sheets.push(new TextSheet(Math.max(SIZE, width + GAP), Math.max(SIZE, rowFor(height))));
    return getTexture(styled);
  }

  function returnTexture(text: Texture): void {
    (text.source as Sheet).free(text.frame);
    text.destroy();
  }

  Object.assign(canvasText, { getTexture, returnTexture });
}
