import {
  CanvasTextMetrics,
  ExtensionType,
  extensions,
  type GlTexture,
  Rectangle,
  type Text,
  Texture,
  TextureSource,
  type WebGLRenderer,
} from 'pixi.js';
import { widthOf } from '../typeset.ts';

/** Pixels of a side. Larger texts get a larger sheet. */
const SIZE = 1024;

/** The heights of rows are multiples of this, so that texts fit in the places of others. */
const STEP = 8;

/** Empty pixels around a text. Without them its neighbours would show at its edges when it is drawn smaller. */
const GAP = 2;

/** A row of texts on a sheet. */
interface Row {
  readonly y: number;
  readonly height: number;
  readonly places: Rectangle[];
}

/** A texture that many texts share. One for each text would take longer to make and to draw. */
class Sheet extends TextureSource {
  override uploadMethodId = 'sheet';
  /** The place for the text on the canvas. */
  next?: Rectangle;
  readonly #rows: Row[] = [];

  constructor(width: number, height: number) {
    // The renderer couldn't fill a freed sheet again, so it is never freed.
    super({ width, height, alphaMode: 'premultiply-alpha-on-upload', autoGarbageCollect: false });
  }

  /** Takes a free place, if there is one. */
  take(width: number, height: number): Rectangle | undefined {
    for (const row of this.#rows) {
      const place = row.height === height && this.#placeIn(row, width);
      if (place) return place;
    }
    const y = this.#rows.reduce((end, row) => end + row.height, 0);
    if (y + height > this.height) return undefined;
    const row = { y, height, places: [] };
    this.#rows.push(row);
    return this.#placeIn(row, width);
  }

  #placeIn({ y, height, places }: Row, width: number): Rectangle | undefined {
    let x = 0;
    let i = 0;
    for (let next = places[0]; next && next.x < x + width; next = places[++i]) x = next.right;
    if (x + width > this.width) return undefined;
    const place = new Rectangle(x, y, width, height);
    places.splice(i, 0, place);
    return place;
  }

  free({ x, y }: Rectangle): void {
    const places = this.#rows.find((row) => row.y === y)?.places ?? [];
    places.splice(
      places.findIndex((place) => place.x === x),
      1,
    );
  }
}

// Small texts are drawn faster without the graphics card.
const context = document
  .createElement('canvas')
  .getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;

extensions.add({
  extension: { type: ExtensionType.TextureUploaderWebGL, name: 'sheet' },
  upload({ width, height, next }: Sheet, texture: GlTexture, gl: WebGL2RenderingContext) {
    const { target, format, type } = texture;
    if (texture.width !== width) gl.texImage2D(target, 0, texture.internalFormat, width, height, 0, format, type, null);
    texture.width = width;
    if (next) gl.texSubImage2D(target, 0, next.x, next.y, next.width, next.height, format, type, context.canvas);
  },
});

type Letters = Pick<Text, 'text' | 'style' | 'resolution'>;

/** Draws a text in the corner of the canvas, without a margin. Returns its size in pixels. */
function draw({ text, style, resolution }: Letters): { width: number; height: number } {
  const size = style.fontSize as number;
  const { color, width: rim } = (style.stroke ?? { width: 0 }) as { color?: string; width: number };
  const font = CanvasTextMetrics.measureFont(style._fontString);
  // Letters may reach a little over their end.
  const length = widthOf(text, size, style.fontWeight === 'bold') + size / 8;
  const width = Math.ceil((length + rim) * resolution);
  const height = Math.ceil((font.fontSize + rim) * resolution);
  const { canvas } = context;
  if (canvas.width < width + GAP) canvas.width = width + GAP;
  if (canvas.height < height + GAP + STEP) canvas.height = height + GAP + STEP;
  context.resetTransform();
  context.clearRect(0, 0, width + GAP, height + GAP + STEP);
  context.scale(resolution, resolution);
  context.font = style._fontString;
  const at = [rim / 2, rim / 2 + font.ascent] as const;
  if (color) {
    Object.assign(context, { strokeStyle: color, lineWidth: rim, lineJoin: 'round' });
    context.strokeText(text, ...at);
  }
  context.fillStyle = style.fill as string;
  context.fillText(text, ...at);
  return { width, height };
}

/** Makes a renderer draw its texts on sheets. */
export function useSheets({ canvasText, texture }: WebGLRenderer): void {
  const sheets: Sheet[] = [];

  function getTexture(letters: Letters): Texture {
    const { width, height } = draw(letters);
    const room = [width + GAP, Math.ceil((height + GAP) / STEP) * STEP] as const;
    for (const sheet of sheets) {
      const place = sheet.take(...room);
      if (!place) continue;
      // The graphics card needs the sheet before its changes.
      texture.initSource(sheet);
      sheet.next = place;
      sheet.update();
      sheet.next = undefined;
      const { resolution } = letters;
      const orig = new Rectangle(0, 0, width / resolution, height / resolution);
      return new Texture({ source: sheet, frame: new Rectangle(place.x, place.y, width, height), orig });
    }
    sheets.push(new Sheet(Math.max(SIZE, room[0]), Math.max(SIZE, room[1])));
    return getTexture(letters);
  }

  function returnTexture(text: Texture): void {
    (text.source as Sheet).free(text.frame);
    text.destroy();
  }

  Object.assign(canvasText, { getTexture, returnTexture });
}
