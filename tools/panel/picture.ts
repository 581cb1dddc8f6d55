import { type Canvas, createCanvas, Image, loadImage, type SKRSContext2D } from '@napi-rs/canvas';
import {
  CanvasRenderer,
  CanvasSource,
  type Container,
  canvasUtils,
  type Filter,
  MaskFilter,
  Rectangle,
  type Sprite,
  Texture,
  Ticker,
} from 'pixi.js';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { at } from '../../content/art/draw.ts';
import { otter, row, street, streetPlace } from '../../content/art/title.ts';
import { drawText, type StyledText } from '../../src/engine/drawText.ts';
import { DESIGN, device, type Node, stage } from '../../src/engine/index.ts';
import { disk } from '../headless.ts';
import './figures.ts';

Ticker.shared.autoStart = false;
Ticker.system.autoStart = false;

/** Pictures that are still being decoded. */
const reading = new Set<Promise<void>>();

/** Returns the size at once, so that loading takes no time on any clock. Decoding ends before the drawing. */
async function decode(picture: Uint8Array) {
  const { width, height } = await sizeOf(picture);
  const bitmap = new Image();
  Object.defineProperties(bitmap, { naturalWidth: { value: width }, naturalHeight: { value: height } });
  bitmap.src = picture;
  reading.add(bitmap.decode());
  return { width, height, bitmap };
}
const { decode: sizeOf } = disk;
Object.assign(disk, { decode });
Object.assign(device, disk);

interface Size {
  readonly width: number;
  readonly height: number;
}

/** The picture of a node with all below it, as a browser would draw it. */
export const pictureOf = async (node: Node, size: Size): Promise<Buffer> =>
  (await drawn(node, size)).toBuffer('image/png');

/** The same as a canvas, which the next drawing uses again. */
export async function drawn(node: Node, size: Size): Promise<Canvas> {
  await Promise.all(reading);
  // The renderer recognises a canvas by these classes.
  const browser = { HTMLCanvasElement: class {}, OffscreenCanvas: createCanvas(1, 1).constructor };
  Object.assign(globalThis, browser);
  const [width, height] = [Math.ceil(size.width), Math.ceil(size.height)];
  if (painter?.canvas.width !== width || painter.canvas.height !== height)
    painter = await newPainter({ width, height });
  painter.renderer.render({ container: node, transform: node.getGlobalTransform() });
  for (const name of Object.keys(browser)) Reflect.deleteProperty(globalThis, name);
  await drawPage(painter.canvas);
  return painter.canvas;
}

/** Draws the first page where the stage is empty: its colour, and its picture until the stage has a street of its own. */
async function drawPage(canvas: Canvas): Promise<void> {
  const { width, height } = canvas;
  const context = canvas.getContext('2d');
  context.save();
  context.resetTransform();
  context.globalAlpha = 1;
  context.globalCompositeOperation = 'destination-over';
  const scene = stage.root.nodes.find(({ name }) => name === 'Scene2D');
  if (scene?.find('Bg')?.visible === false) context.drawImage(await titleOf(width, height), 0, 0);
  context.fillStyle = '#fdfbda';
  context.fillRect(0, 0, width, height);
  context.restore();
}

function titleOf(width: number, height: number): Promise<Image> {
  const view = [(DESIGN.width - width) / 2, (DESIGN.height - height) / 2, width, height];
  const beside = [-2, -1, 1, 2].map((place) => at(place * streetPlace.width, 0, row));
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view.join(' ')}">`;
  return loadImage(Buffer.from(`${svg}${beside.join('')}${street}${otter}</svg>`));
}

interface Painter {
  readonly canvas: Canvas;
  readonly renderer: CanvasRenderer<never>;
}
/** Kept, because making a canvas takes long. */
let painter: Painter | undefined;

async function newPainter({ width, height }: Size): Promise<Painter> {
  const canvas = createCanvas(width, height);
  const renderer = new CanvasRenderer<never>();
  await renderer.init({ canvas: canvas as never, width, height, backgroundAlpha: 0, manageImports: false });
  Object.assign(renderer, { filter: layersOf(renderer) });
  takeShapes(renderer.renderPipes.stencilMask);
  Object.assign(renderer.canvasText, { getTexture: written, returnTexture: (text: Texture) => text.destroy(true) });
  return { canvas, renderer };
}

/** A text as the client draws it in a browser. */
function written(styled: StyledText): Texture {
  const context = createCanvas(1, 1).getContext('2d') as unknown as CanvasRenderingContext2D;
  const { width, height } = drawText(context, styled);
  const source = new CanvasSource({ resource: context.canvas });
  return new Texture({ source, frame: new Rectangle(0, 0, width, height) });
}

/** Lets a drawn node be a mask. The renderer expects the figure itself, but the node contains a list of figures. */
function takeShapes(pipe: CanvasRenderer['renderPipes']['stencilMask']): void {
  const execute = pipe.execute.bind(pipe);
  pipe.execute = (instruction) => {
    const [figure] = instruction.mask.mask.children;
    execute(figure ? { ...instruction, mask: { mask: figure } as typeof instruction.mask } : instruction);
  };
}

interface Filtered {
  readonly container: Container;
  readonly filterEffect: { readonly filters: readonly Filter[] };
}

/** Draws nodes with filters or a mask on a canvas of their own first, because this renderer has no shaders. */
function layersOf({ canvasContext }: CanvasRenderer<never>) {
  const open: { readonly below: SKRSContext2D; readonly filtered: Filtered }[] = [];
  const active = () => canvasContext.activeContext as unknown as SKRSContext2D;
  const turnTo = (context: SKRSContext2D) => {
    // A new canvas begins with the usual blend mode.
    canvasContext.setBlendMode('normal');
    canvasContext.activeContext = context as never;
  };
  return {
    alphaMultiplier: 1,
    push(filtered: Filtered) {
      const below = active();
      open.push({ below, filtered });
      turnTo(createCanvas(below.canvas.width, below.canvas.height).getContext('2d'));
    },
    pop() {
      const { below, filtered } = open.pop() as (typeof open)[number];
      const layer = active();
      turnTo(below);
      const { gray, glow } = filtered.container as Node;
      const [filter] = filtered.filterEffect.filters;
      below.save();
      below.resetTransform();
      below.globalAlpha = 1;
      if (filter instanceof MaskFilter) cut(layer, filter.sprite);
      else if (gray) below.filter = 'grayscale(1) contrast(0.65) brightness(1.12) sepia(0.25)';
      else if (glow) below.filter = `drop-shadow(0 0 ${glow.size / 2}px ${glow.color})`;
      below.drawImage(layer.canvas, 0, 0);
      // Two layers of shadow are as bright as the light.
      if (glow) below.drawImage(layer.canvas, 0, 0);
      below.restore();
    },
  };
}

/** Keeps only the part of a layer that lies under a mask. */
function cut(layer: SKRSContext2D, { texture, worldTransform, anchor }: Sprite): void {
  const { a, b, c, d, tx, ty } = worldTransform;
  const { x, y, width, height } = texture.frame;
  layer.setTransform(a, b, c, d, tx, ty);
  layer.globalAlpha = 1;
  layer.globalCompositeOperation = 'destination-in';
  const mask = canvasUtils.getCanvasSource(texture) as unknown as Canvas;
  layer.drawImage(mask, x, y, width, height, -anchor.x * width, -anchor.y * height, width, height);
}
