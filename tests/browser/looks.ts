import { Container, WebGLRenderer } from 'pixi.js';
import 'pixi.js/unsafe-eval';
import 'pixi.js/graphics';
import 'pixi.js/text';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/filters';
import { useFont } from '../../src/engine/browser/font.ts';
import { browserMachine } from '../../src/engine/browser/machine.ts';
import { useSheets } from '../../src/engine/browser/sheet.ts';
import '../../src/engine/browser/upload.ts';
import { device, Image, type Label, loader, make, Node, type NodeSpec, stage } from '../../src/engine/index.ts';
import { BOLD_FONT } from '../../src/engine/typeset.ts';
import { places, written } from '../harness/looks.ts';

/** Draws a node alone. Returns the pixels of the upper left corner in this size, row by row. */
function pixelsOf(renderer: WebGLRenderer, node: Node, width: number, height: number): Uint8ClampedArray {
  renderer.resize(width, height);
  renderer.render(new Container({ children: [node] }));
  const context = new OffscreenCanvas(width, height).getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.drawImage(renderer.canvas, 0, 0);
  return context.getImageData(0, 0, width, height).data;
}

/** Runs in the page: draws each node and returns its colours. */
export async function draw(nodes: Readonly<Record<string, NodeSpec>>): Promise<Record<string, string>> {
  await loadDisc();
  const renderer = new WebGLRenderer();
  await renderer.init({ backgroundAlpha: 0, manageImports: false });
  const drawn: Record<string, string> = {};
  for (const [name, node] of Object.entries(nodes)) {
    const pixels = pixelsOf(renderer, make(node), 200, 200);
    drawn[name] = written(places.map((at) => pixels.subarray((at * 200 + at) * 4)));
  }
  return drawn;
}

async function loadDisc(): Promise<void> {
  const canvas = new OffscreenCanvas(100, 100);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.arc(50, 50, 30, 0, 7);
  context.fill();
  const bitmap = canvas.transferToImageBitmap();
  device.read = async () => new Uint8Array();
  device.decode = async () => ({ width: 100, height: 100, bitmap });
  await loader.load(['disc'], 'image');
}

/** Runs in the page: shows texts before the fonts of the game have loaded, and returns how wide they are with them. */
export async function widthsOf(labels: readonly NodeSpec[]): Promise<number[]> {
  Object.assign(device, browserMachine());
  const shown = labels.map((label) => stage.root.add(make(label)));
  await useFont('game', '/resources/font/SourceHanSansCN-Normal.otf');
  await useFont(BOLD_FONT, '/resources/font/LatinBold.otf', 'bold');
  return shown.map(({ width }) => width);
}

/** Runs in the page: counts where texts on shared textures look different, after each of several changes. */
export async function strayPixels(labels: readonly NodeSpec[], changes: number): Promise<number[]> {
  const [own, shared] = [await drawTexts(labels, changes, false), await drawTexts(labels, changes, true)];
  return own.map((pixels, i) => strayIn(pixels, shared[i]));
}

/** The number of places in which two pictures differ. */
const strayIn = (one: Uint8ClampedArray, other?: Uint8ClampedArray): number =>
  one.filter((channel, at) => Math.abs(channel - (other?.[at] ?? -99)) > 20).length;

/** Draws the texts after each change, on the same textures as before, or on new ones. */
async function drawTexts(labels: readonly NodeSpec[], changes: number, keep: boolean): Promise<Uint8ClampedArray[]> {
  const target = new Node();
  const shown = labels.map((label) => target.add(make<Label>(label)));
  const drawn: Uint8ClampedArray[] = [];
  let renderer: WebGLRenderer | undefined;
  for (let change = 0; change < changes; change++) {
    for (const [i, label] of shown.entries())
      if (i % (change + 1) === 0) label.text = `${label.text.slice(change)} ${i}`;
    if (!renderer || !keep) {
      renderer = new WebGLRenderer();
      await renderer.init({ backgroundAlpha: 0, manageImports: false });
      useSheets(renderer);
    }
    drawn.push(pixelsOf(renderer, target, 720, 1560));
  }
  return drawn;
}

/**
 * Runs in the page: shows more pictures than one texture holds, each in a colour of its own. Then some are released, one
 * of them while it shows, and others come. Returns the colours that are seen before and after that.
 */
export async function colorsOf(
  first: readonly string[],
  released: number,
  later: readonly string[],
): Promise<string[][]> {
  device.read = async (url) => new TextEncoder().encode(url);
  device.decode = async (url) => {
    const canvas = new OffscreenCanvas(500, 500);
    const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
    context.fillStyle = new TextDecoder().decode(url);
    context.fillRect(0, 0, 500, 500);
    return { width: 500, height: 500, bitmap: canvas.transferToImageBitmap() };
  };
  const renderer = new WebGLRenderer();
  await renderer.init({ backgroundAlpha: 0, manageImports: false });
  const target = new Node();
  const show = async (skin: string) => {
    await loader.load([skin], 'image');
    const image = target.add(Object.assign(new Image(), { skin, x: 10 * target.nodes.length }));
    image.resize(10, 10);
    return image;
  };
  const seen = () => {
    const width = 10 * target.nodes.length;
    const pixels = pixelsOf(renderer, target, width, 10);
    return target.nodes.map((_, i) => {
      const at = 4 * (5 * width + 10 * i + 5);
      return `#${[...pixels.subarray(at, at + 3)].map((light) => light.toString(16).padStart(2, '0')).join('')}`;
    });
  };
  for (const color of first) await show(color);
  const before = seen();
  for (const image of target.nodes.slice(1, released) as Image[]) image.visible = false;
  for (const color of first.slice(0, released)) loader.release(color);
  for (const color of later) await show(color);
  return [before, seen()];
}
